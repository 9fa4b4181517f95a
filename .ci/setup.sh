# Functions for the commands of this project. Missing Debian packages are installed if that is allowed, otherwise they are named.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 MSBUILDDISABLENODEREUSE=1
# A software driver has a thread for each processor. Separate heaps for all of them would take 40 MB more.
export GLIBC_TUNABLES=glibc.malloc.arena_max=2

has_sdk() { command -v dotnet >/dev/null && dotnet --list-sdks | grep -q '^10\.'; }

need_sdk() {
  has_sdk && return
  try_install dotnet-sdk-10.0 && has_sdk && return
  local others
  others=$(dotnet --list-sdks 2>/dev/null | cut -d ' ' -f 1 | paste -sd ' ' -) || true
  echo "Tarnwick needs the .NET SDK 10${others:+, and there is only $others}: https://dot.net/download" >&2
  exit 1
}

# Installs packages where that is allowed.
try_install() {
  local sudo="" said
  [ "$(id -u)" = 0 ] || sudo="sudo -n"
  command -v apt-get >/dev/null && { [ -z "$sudo" ] || $sudo true 2>/dev/null; } || return 1
  echo "Installing $*"
  said=$({ $sudo apt-get install -qy "$@" || { $sudo apt-get update -q && $sudo apt-get install -qy "$@"; }; } 2>&1) && return
  printf '%s\n' "$said" | grep "^E:" >&2
  return 1
}

# Installs packages, or prints in one line which are missing.
install() {
  [ $# -eq 0 ] || try_install "$@" && return
  echo "Please install these packages first: $*" >&2
  exit 1
}

# The libraries for the window and for drawing the content.
need_packages() {
  [ "$(uname)" = Linux ] || return 0
  local known missing=() entry
  known=$(PATH="$PATH:/sbin:/usr/sbin" ldconfig -p 2>/dev/null) || return 0
  for entry in libGL.so.1:libgl1 libX11.so.6:libx11-6 libXcursor.so.1:libxcursor1 libXrandr.so.2:libxrandr2 libXi.so.6:libxi6 libXinerama.so.1:libxinerama1 libfontconfig.so.1:libfontconfig1; do
    case "$known" in *"${entry%%:*}"*) ;; *) missing+=("${entry#*:}") ;; esac
  done
  install "${missing[@]}"
}

# A virtual display, with a software driver.
need_screen() {
  [ "$(uname)" = Linux ] || return 0
  local missing=()
  command -v Xvfb >/dev/null || missing+=(xvfb)
  ls /usr/lib/*/dri/swrast_dri.so /usr/lib/*/libgallium*.so >/dev/null 2>&1 || [ -n "$(ls /usr/lib/*/dri/swrast_dri.so 2>/dev/null)" ] || missing+=(libgl1-mesa-dri)
  install "${missing[@]}"
}

# Prints nothing unless the build fails.
build() {
  local output
  output=$(dotnet build "$1" -c Release -v q --nologo 2>&1) && return
  printf '%s\n' "$output" >&2
  return 1
}

# Prints progress in a single line. Without a terminal it prints the beginning of each task, and then a line every 20 seconds.
told=0
tell() {
  if [ -t 1 ]; then
    printf '\r\033[K%.79s' "$1${2:+: $2}"
  elif [ -z "${2:-}" ] || [ $((SECONDS - told)) -ge 20 ]; then
    echo "$1${2:+: $2} …"
    told=$SECONDS
  fi
}

# aloud TASK COMMAND …: runs a long command and shows its last line of output. If it fails, all of its output is printed.
aloud() {
  local what=$1 said line
  shift
  said=$(mktemp)
  tell "$what"
  if "$@" 2>&1 | tee "$said" | while IFS= read -r line; do tell "$what" "$line"; done; then
    [ ! -t 1 ] || printf '\r\033[K'
    rm -f "$said"
    return
  fi
  [ ! -t 1 ] || printf '\r\033[K'
  cat "$said" >&2
  rm -f "$said"
  return 1
}

# Compiles a program to machine code; otherwise it starts more slowly.
compile_ahead() {
  local limit="" fault="" said
  [ -z "$(command -v timeout)" ] || limit="timeout 100"
  tell "Building Tarnwick" "$1 for this machine"
  said=$($limit dotnet msbuild .ci/Ahead.csproj -restore -t:CompileAhead -p:Program="$1" -v:m --nologo 2>&1) || fault=$?
  [ ! -t 1 ] || printf '\r\033[K'
  [ -n "$fault" ] || return 0
  said=$(sed -e '/restore/d' -e '/Restored/d' -e 's/^ *//' -e q <<<"$said")
  [ "$fault" != 124 ] || said=""
  echo "The program could not be compiled to machine code, so it starts more slowly: ${said:-this took too long}"
}

# Builds a project, and prints a line for each part.
build_parts() {
  local known=" " total count=0 name arrow
  total=$(ls */*.csproj Content/Builder/*.csproj "$1"/*.csproj | sort -u | wc -l)
  dotnet build "$1" -c Release -v m --nologo | while read -r name arrow line; do
    case "$arrow $known $line" in
      "-> "*" $name "*) ;;
      "-> "*) known+="$name "; count=$((count + 1)); echo "$name, $count of $total" ;;
      *error* | *warning*) echo "$name $arrow $line" ;;
      *) [ "$name" != Restored ] || (line="$arrow $line" && basename "${line%.csproj*}" | sed 's/^/packages for /') ;;
    esac
  done
}
