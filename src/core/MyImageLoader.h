#pragma once

#include <memory>
#include <string>

#include "engine/Component.h"
#include "engine/Picture.h"

// A photo, as opposed to the game's own drawings. All who show it share one; it is forgotten with the last of them.
struct ExternalTexture {
  const std::string path;
  Picture texture;
  ~ExternalTexture() { Picture::FromFile(path, ""); }
};

// Shows a photo on the image or sprite beside it: a PNG or JPEG file of assets/textures/, or one that was downloaded.
class MyImageLoader : public Component {
 public:
  FIELDS(Component, m_Path, m_NativeSize)
  HANDLERS(Component, Refresh, Clear)

  void FirstFrame() override;
  void Refresh(); // shows the file that m_Path names
  void Clear();
  // False, and what it shows stays, when the file is missing, damaged or too large. Without a file, one that others
  // show, or one that ships.
  bool LoadTextureFromBytesFile(const std::string& path, std::string file = {});
  static bool Show(const Component& image, const std::string& path, std::string file = {}); // the same on any image

 private:
  std::string m_Path;
  bool m_NativeSize = false; // the image takes the photo's size
  std::shared_ptr<ExternalTexture> m_Loaded;
};
