/*
 * Opens the window, turns SDL's events into input and puts the painted picture on the screen.
 * Frame is given Open, ReadInput, DrawFrame and Close. MeasureWindow keeps the size in points, the
 * density and the game's area up to date, and ToView uses them to place the pointer. With a
 * renderer a picture goes through Upload and PresentByCard, else through PresentWithoutCard.
 * Without a window the sizes come from the options or App::Resize, and App::SavePicture paints on
 * request.
 */
#include "engine/Window.h"

#include <SDL.h>
#include <SDL_image.h>

#include <filesystem>

#include "engine/App.h"
#include "engine/Atlas.h"
#include "engine/Controls.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Painter.h"
#include "engine/Picture.h"

namespace {

constexpr double kWidest = 4.0 / 3, kTallest = 2.5; // height over width of the part that shows the game

SDL_Window* g_Window = nullptr;
SDL_Renderer* g_Renderer = nullptr; // none: the picture is made without a graphics card
std::vector<SDL_Texture*> g_Textures;
uint32_t g_TextureVersion = 0;
int g_Width = 540, g_Height = 960; // in points
double g_Density = 1;
Clip g_Area{0, 0, 540, 960};

// Centres the largest part whose height over width lies within the two limits. A window of 1920 by
// 1080 has 0.5625, raised to 4/3, so the part is 810 wide and starts at 555. One of 400 by 1200
// has 3, lowered to 2.5, so it is 1000 high and starts at 100.
void Measure(int pixelWidth, int pixelHeight) {
  const double ratio = std::clamp(double(pixelHeight) / pixelWidth, kWidest, kTallest);
  const int width = std::min(pixelWidth, int(std::lround(pixelHeight / ratio))),
            height = std::min(pixelHeight, int(std::lround(pixelWidth * ratio)));
  const int left = (pixelWidth - width) / 2, top = (pixelHeight - height) / 2;
  g_Area = {left, top, left + width, top + height};
}

void MeasureWindow() {
  SDL_GetWindowSize(g_Window, &g_Width, &g_Height);
  int width = 0, height = 0;
  if (g_Renderer) {
    SDL_GetRendererOutputSize(g_Renderer, &width, &height);
  } else {
    SDL_GetWindowSizeInPixels(g_Window, &width, &height);
  }
  // A window without pixels keeps the last density and area; Measure would divide by a zero width.
  if (width < 1 || height < 1) return;
  g_Density = double(width) / std::max(1, g_Width);
  Measure(width, height);
}

SDL_BlendMode Blending() {
  // Source colours are added whole, so they must already be multiplied by their alpha; what lies
  // beneath is scaled by one minus that alpha.
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

void DropTextures() {
  for (SDL_Texture* texture : g_Textures) SDL_DestroyTexture(texture);
  g_Textures.clear();
}

// A renderer on the graphics card that can blend as the batches need it.
SDL_Renderer* MakeRenderer() {
  SDL_Renderer* renderer = SDL_CreateRenderer(g_Window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  if (!renderer) return nullptr;
  // Not every renderer takes a composed blend mode, and it says so when a texture is given one.
  // Then the picture is made in memory instead.
  SDL_Texture* trial = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, 4, 4);
  const bool isFit = trial && SDL_SetTextureBlendMode(trial, Blending()) == 0;
  if (trial) SDL_DestroyTexture(trial);
  if (isFit) return renderer;
  SDL_DestroyRenderer(renderer);
  return nullptr;
}

// A new scene draws most of its pictures anew anyway. Later, in the middle of a fight, that would hold it up.
void MakeRoomForScene() {
  // Counted in texels of four bytes, so 80 MB: five pages of 2048 by 2048 would just reach it, and
  // a sixth would have the atlas cleared.
  constexpr size_t kHalfFull = 20u << 20;
  size_t texels = 0;
  for (const Atlas::Page& page : Atlas::Pages()) texels += page.pixels.size();
  if (texels > kHalfFull) Atlas::Clear();
}

void Open(const App::Options& options) {
  g_Width = options.width;
  g_Height = options.height;
  g_Density = 1;
  Measure(g_Width, g_Height);
  Scene::OnActive([](const std::string&) { MakeRoomForScene(); });
  if (!options.hasWindow) return;
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "0");
  if (SDL_Init(SDL_INIT_VIDEO) != 0) {
    Log::Error(std::string("There is no display: ") + SDL_GetError());
    App::Quit();
    return;
  }
  SDL_Rect desk{0, 0, 0, 0};
  if (SDL_GetDisplayUsableBounds(0, &desk) == 0 && desk.h > 200 && g_Height > desk.h * 9 / 10) {
    // Shrinks in proportion: with 800 points usable, 540 by 960 becomes 405 by 720. The width
    // comes first because it needs the old height.
    g_Width = g_Width * (desk.h * 9 / 10) / g_Height;
    g_Height = desk.h * 9 / 10;
  }
  g_Window = SDL_CreateWindow("Emberwing", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, g_Width, g_Height,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!g_Window) {
    Log::Error(std::string("The window can't be opened: ") + SDL_GetError());
    App::Quit();
    return;
  }
  SDL_SetWindowMinimumSize(g_Window, 180, 240);
  // On a desktop SDL starts with text input on; from here on SetTyping decides.
  SDL_StopTextInput();
  g_Renderer = MakeRenderer();
  MeasureWindow();
}

// Textures go before their renderer, which would free them itself, and the renderer before its
// window. The pointers become null, so that later calls see that there is no window.
void Close() {
  Input::Reset();
  DropTextures();
  if (g_Renderer) SDL_DestroyRenderer(std::exchange(g_Renderer, nullptr));
  if (!g_Window) return;
  SDL_DestroyWindow(std::exchange(g_Window, nullptr));
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Turns points into shares of the game's area, with y upwards. At density 2, with an area of 1080
// by 1920 from the corner, the point 270, 240 gives 0.5 and 0.75. The view is set even when the
// answer is false.
bool ToView(int x, int y, Vec2& view) {
  view = {(x * g_Density - g_Area.left) / (g_Area.right - g_Area.left),
          1 - (y * g_Density - g_Area.top) / (g_Area.bottom - g_Area.top)};
  return view.x >= 0 && view.x <= 1 && view.y >= 0 && view.y <= 1;
}

void HearWindow(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_MINIMIZED: App::Pause(true); break;
    case SDL_WINDOWEVENT_RESTORED:
      App::Pause(false);
      MeasureWindow();
      break;
    case SDL_WINDOWEVENT_SIZE_CHANGED: MeasureWindow(); break;
    default: break;
  }
}

// What somebody has sent the player, such as a code, needn't be typed letter by letter.
void Paste() {
  char* text = SDL_GetClipboardText();
  Input::Type(text);
  SDL_free(text);
}

// Only the press of V with Ctrl or Command pastes; its release goes on to Input as a plain key.
// Back counts as Escape, and the keypad's Enter as Return.
void HearKey(const SDL_KeyboardEvent& event) {
  const bool isPaste = event.keysym.sym == SDLK_v && event.keysym.mod & (KMOD_CTRL | KMOD_GUI);
  if (isPaste && event.type == SDL_KEYDOWN) return Paste();
  SDL_Keycode key = event.keysym.sym;
  if (key == SDLK_AC_BACK) key = SDLK_ESCAPE;
  if (key == SDLK_KP_ENTER) key = SDLK_RETURN;
  Input::Key(SDL_GetKeyName(key), event.type == SDL_KEYDOWN);
}

void HearEvent(const SDL_Event& event) {
  Vec2 view;
  switch (event.type) {
    case SDL_QUIT: App::Quit(); break;
    case SDL_WINDOWEVENT: HearWindow(event.window); break;
    case SDL_APP_WILLENTERBACKGROUND: App::Pause(true); break;
    case SDL_APP_DIDENTERFOREGROUND: App::Pause(false); break;
    case SDL_MOUSEBUTTONDOWN:
      // A press on the bars is ignored, but a release counts anywhere, so that a press can't stay
      // held when it ends outside.
      if (event.button.button == SDL_BUTTON_LEFT && ToView(event.button.x, event.button.y, view)) Input::Press(view);
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) Input::Release();
      break;
    case SDL_MOUSEMOTION:
      // The answer is ignored: a drag goes on outside the area, with values below 0 or above 1.
      ToView(event.motion.x, event.motion.y, view);
      Input::Move(view);
      break;
    case SDL_MOUSEWHEEL: Input::Wheel(event.wheel.preciseY); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: HearKey(event.key); break;
    case SDL_TEXTINPUT: Input::Type(event.text.text); break;
    case SDL_RENDER_DEVICE_RESET:
    case SDL_RENDER_TARGETS_RESET: DropTextures(); break;
    default: break;
  }
}

void ReadInput() {
  SDL_Event event;
  while (g_Window && SDL_PollEvent(&event)) HearEvent(event);
  for (Canvas* canvas : Canvas::Active()) canvas->Follow();
  Input::Step();
}

void Upload() {
  auto& pages = Atlas::Pages();
  if (std::exchange(g_TextureVersion, Atlas::Version()) != Atlas::Version()) DropTextures();
  for (size_t i = 0; i < pages.size(); ++i) {
    Atlas::Page& page = pages[i];
    if (i == g_Textures.size()) {
      g_Textures.push_back(
          SDL_CreateTexture(g_Renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, page.width, page.height));
      // The null keeps its place, so that textures and pages still share their indexes. The page
      // isn't drawn until the textures are dropped and made anew.
      if (!g_Textures.back()) continue;
      SDL_SetTextureBlendMode(g_Textures.back(), Blending());
      SDL_SetTextureScaleMode(g_Textures.back(), SDL_ScaleModeLinear);
      page.changedTop = 0;
      page.changedBottom = page.height;
    }
    if (page.changedTop >= page.changedBottom || !g_Textures[i]) continue;
    // Only the changed rows travel. In a page 2048 wide, a change from row 100 up to 164 starts at
    // pixel 204800 and sends 64 rows of 8192 bytes.
    const SDL_Rect rows{0, page.changedTop, page.width, page.changedBottom - page.changedTop};
    SDL_UpdateTexture(g_Textures[i], &rows, &page.pixels[size_t(page.changedTop) * page.width], page.width * 4);
    page.changedTop = page.changedBottom = 0;
  }
}

void PresentByCard(const Batches& batches) {
  static std::vector<SDL_Vertex> corners;
  static std::vector<int> indices;
  Upload();
  SDL_RenderSetClipRect(g_Renderer, nullptr);
  SDL_SetRenderDrawColor(g_Renderer, 0, 0, 0, 255);
  SDL_RenderClear(g_Renderer);
  for (const Batches::Batch& batch : batches.All()) {
    SDL_Texture* texture = g_Textures[size_t(batch.page)];
    if (!texture || batch.clip.IsEmpty()) continue;
    const Atlas::Page& page = Atlas::Pages()[size_t(batch.page)];
    corners.clear();
    for (size_t i = batch.first; i < batch.first + batch.count; ++i) {
      const Corner& c = batches.Corners()[i];
      corners.push_back({{c.x, c.y}, {c.r, c.g, c.b, c.a}, {c.u / float(page.width), c.v / float(page.height)}});
    }
    // Four corners make two triangles: 0, 1, 2, 0, 2, 3, then 4, 5, 6, 4, 6, 7. The list only
    // grows and serves every batch, because each batch's corners are copied to start at 0.
    while (indices.size() < batch.count / 4 * 6) {
      const int first = int(indices.size() / 6 * 4);
      for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    }
    const Clip& clip = batch.clip;
    const SDL_Rect part{clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top};
    SDL_RenderSetClipRect(g_Renderer, &part);
    SDL_RenderGeometry(g_Renderer, texture, corners.data(), int(corners.size()), indices.data(),
                       int(batch.count / 4 * 6));
  }
  SDL_RenderPresent(g_Renderer);
}

SDL_Surface* Rasterised(const Batches& batches) {
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormat(0, batches.Width(), batches.Height(), 32, SDL_PIXELFORMAT_ARGB8888);
  // Rows may be padded, so their length comes from the pitch and not from the width.
  if (surface) batches.Rasterise(static_cast<uint32_t*>(surface->pixels), surface->pitch / 4);
  return surface;
}

void PresentWithoutCard(const Batches& batches) {
  // Asked for in each frame, since a new window size makes the old surface invalid. It belongs to
  // the window and isn't freed here.
  SDL_Surface* screen = SDL_GetWindowSurface(g_Window);
  SDL_Surface* picture = Rasterised(batches);
  if (screen && picture) {
    // A surface with alpha blends by default and would let the last frame show through.
    SDL_SetSurfaceBlendMode(picture, SDL_BLENDMODE_NONE);
    SDL_BlitSurface(picture, nullptr, screen, nullptr);
    SDL_UpdateWindowSurface(g_Window);
  }
  SDL_FreeSurface(picture);
}

// Without a window nothing is drawn until somebody asks for the picture.
void DrawFrame() {
  if (!g_Window) return;
  Painter::Get().Paint();
  if (g_Renderer) {
    PresentByCard(Painter::Get().Picture());
  } else {
    PresentWithoutCard(Painter::Get().Picture());
  }
}

[[maybe_unused]] const bool g_WindowHasJoined =
    Frame::OnOpen(Open) && Frame::OnInput(ReadInput) && Frame::OnDraw(DrawFrame) && Frame::OnClose(Close);

}

int Window::Width() { return g_Width; }
int Window::Height() { return g_Height; }
const Clip& Window::Area() { return g_Area; }

void Window::SetIcon(const Picture& picture) {
  constexpr double kTexels = 128;
  const Piece piece = g_Window ? Drawings::Find(picture.Index(), kTexels / (100 * picture.Size().y)) : Piece();
  if (piece.page < 0) return;
  Atlas::Page& page = Atlas::Pages()[size_t(piece.page)];
  uint32_t* first = &page.pixels[size_t(piece.top) * size_t(page.width) + size_t(piece.left)];
  // The surface borrows the page's pixels, so its pitch is that of the whole page, and freeing it
  // leaves them alone. SDL keeps its own copy of the icon.
  SDL_Surface* icon =
      SDL_CreateRGBSurfaceWithFormatFrom(first, int(piece.right - piece.left), int(piece.bottom - piece.top), 32,
                                         page.width * 4, SDL_PIXELFORMAT_ARGB8888);
  SDL_SetWindowIcon(g_Window, icon);
  SDL_FreeSurface(icon);
}

void Window::Vibrate() {
  static SDL_Haptic* motor = [] {
    const bool hasMotor = g_Window && SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0;
    SDL_Haptic* first = hasMotor ? SDL_HapticOpen(0) : nullptr;
    return first && SDL_HapticRumbleInit(first) == 0 ? first : nullptr;
  }();
  if (motor) SDL_HapticRumblePlay(motor, 0.7f, 200);
}

void Window::SetTyping(bool isTyping) {
  if (!g_Window) return;
  if (isTyping) {
    SDL_StartTextInput();
  } else {
    SDL_StopTextInput();
  }
}

void App::Resize(int width, int height) {
  if (g_Window) {
    SDL_SetWindowSize(g_Window, width, height);
    MeasureWindow();
    return;
  }
  g_Width = width;
  g_Height = height;
  Measure(width, height);
}

bool App::SavePicture(const std::string& path) {
  // DrawFrame paints nothing without a window, so it happens here. With one, the last painted
  // picture is saved.
  if (!g_Window) Painter::Get().Paint();
  SDL_Surface* picture = Rasterised(Painter::Get().Picture());
  if (!picture) return false;
  Files::MakeFolder(std::filesystem::path(path).parent_path().string());
  const bool isSaved = IMG_SavePNG(picture, path.c_str()) == 0;
  if (!isSaved) Log::Error("The picture can't be saved as " + path);
  SDL_FreeSurface(picture);
  return isSaved;
}

void App::OpenWebPage(const std::string& url) {
  const bool isWeb = url.starts_with("https://") || url.starts_with("http://");
  // Spaces and control characters are refused. The unsigned char matters: as signed values, the
  // bytes of letters beyond ASCII would be negative and count as below the space.
  if (!isWeb || std::ranges::any_of(url, [](unsigned char c) { return c <= ' ' || c == 127; })) {
    Log::Warn("This is no web page: " + url.substr(0, 200));
    return;
  }
  Log::Info("Opens " + url);
  if (g_Window && SDL_OpenURL(url.c_str()) != 0) Log::Warn(std::string("No browser answers: ") + SDL_GetError());
}

// The id is 16 random bytes as 32 hex digits, written once and read from then on. A file that is
// missing or holds no plain name is replaced.
std::string App::DeviceId() {
  const std::string path = Files::Saves() + "/device";
  std::string id;
  if (Files::Read(path, id) && Files::IsPlainName(id)) return id;
  id = Hex(SecureRandom(16));
  Files::Write(path, id, true);
  return id;
}

std::string App::Language() {
  std::string language = "en";
  if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
    // The first entry is the language liked best, without its country; en stays when SDL knows
    // none. The text is copied before the list is freed.
    if (locales->language) language = locales->language;
    SDL_free(locales);
  }
  return language;
}

std::string App::Platform() { return "Android"; }
std::string App::Version() { return "1.0.0"; }
