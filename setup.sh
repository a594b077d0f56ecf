# Sourced by the other scripts: installs what is missing, then configures and builds one kind of build.
cd "$(dirname "${BASH_SOURCE[0]}")" || exit 1

packages=(g++ cmake ninja-build pkg-config ccache mold libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev
  libbox2d-dev nlohmann-json3-dev libssl-dev libcurl4-openssl-dev libgtest-dev libboost-dev
  libhiredis-dev redis-server ca-certificates
  fonts-noto-core fonts-noto-cjk)

say() { printf '%s\n' "$*"; }

install_missing() {
  local missing=() have
  have=$(dpkg-query -W -f '${Package} ${Status}\n' "${packages[@]}" 2>/dev/null | awk '/install ok installed/ {print $1}')
  for package in "${packages[@]}"; do
    grep -qx "$package" <<<"$have" || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  say "Installing ${missing[*]}"
  local root=()
  [ "$(id -u)" = 0 ] || root=(sudo)
  { "${root[@]}" apt-get update -qq && DEBIAN_FRONTEND=noninteractive "${root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}"; } >/dev/null ||
    { say "Some of these packages can't be had: ${missing[*]}. Install them by hand, then try again."; exit 1; }
}

# build KIND TARGET: KIND is "tests" (with sanitizers), "release", or "quick", which builds in a third of the time.
build() {
  local folder=build/$1 options=(-DCMAKE_BUILD_TYPE=Release "-DCMAKE_CXX_FLAGS_RELEASE=-O2 -g1")
  [ "$1" = tests ] && options=(-DSANITIZE=ON -DCMAKE_BUILD_TYPE=Debug "-DCMAKE_CXX_FLAGS_DEBUG=-O1")
  [ "$1" = quick ] && options=(-DCMAKE_BUILD_TYPE=Debug "-DCMAKE_CXX_FLAGS_DEBUG=-O1 -g1 -D_GLIBCXX_ASSERTIONS")
  # The precompiled header and the build folder's place must not keep the cache from answering.
  export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1
  if [ ! -f "$folder/build.ninja" ]; then
    say "Preparing $folder"
    cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER_LAUNCHER=ccache "${options[@]}" >"$folder.log" 2>&1 ||
      { mkdir -p build; cat "$folder.log"; say "CMake could not prepare the build."; exit 1; }
  fi
  say "Building $2 ($1)"
  ninja -k 20 -C "$folder" ${JOBS:+-j "$JOBS"} $2 >"$folder.log" 2>&1 ||
    { show error: "$folder.log"; say "The build failed; all of it is in $folder.log."; exit 1; }
  [ "$1" != quick ] || show warning: "$folder.log" # to who edits
}
show() { grep -A3 "$1" "$2" | cut -c1-400 | head -n "${ERROR_LINES:-80}"; }
mkdir -p build
