# What the commands of this project need from the machine. Missing Debian packages are installed when that is allowed, and named when it is not.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 MSBUILDDISABLENODEREUSE=1
# Without a graphics card the driver has a thread for each processor. With a heap of its own for each of them the program would hold 40 MB more.
export GLIBC_TUNABLES=glibc.malloc.arena_max=2

need_sdk() {
  if ! command -v dotnet >/dev/null; then
    echo "Tarnwick needs the .NET SDK 10: https://dot.net/download" >&2
    exit 1
  fi
}

# Installs packages, or says in one line which are missing.
install() {
  [ $# -eq 0 ] && return
  local sudo=""
  [ "$(id -u)" = 0 ] || sudo="sudo -n"
  if command -v apt-get >/dev/null && { [ -z "$sudo" ] || $sudo true 2>/dev/null; }; then
    local said
    echo "Installing $*"
    said=$({ $sudo apt-get install -qy "$@" || { $sudo apt-get update -q && $sudo apt-get install -qy "$@"; }; } 2>&1) && return
    printf '%s\n' "$said" | grep "^E:" >&2 || true
  fi
  echo "Please install these packages first: $*" >&2
  exit 1
}

# The libraries that the window and the drawing of the content load.
need_packages() {
  [ "$(uname)" = Linux ] || return 0
  local known missing=() entry
  known=$(PATH="$PATH:/sbin:/usr/sbin" ldconfig -p 2>/dev/null) || return 0
  for entry in libGL.so.1:libgl1 libX11.so.6:libx11-6 libXcursor.so.1:libxcursor1 libXrandr.so.2:libxrandr2 libXi.so.6:libxi6 libXinerama.so.1:libxinerama1 libfontconfig.so.1:libfontconfig1; do
    case "$known" in *"${entry%%:*}"*) ;; *) missing+=("${entry#*:}") ;; esac
  done
  install "${missing[@]}"
}

# A screen without a monitor, with a driver that needs no graphics card.
need_screen() {
  [ "$(uname)" = Linux ] || return 0
  local missing=()
  command -v Xvfb >/dev/null || missing+=(xvfb)
  ls /usr/lib/*/dri/swrast_dri.so /usr/lib/*/libgallium*.so >/dev/null 2>&1 || [ -n "$(ls /usr/lib/*/dri/swrast_dri.so 2>/dev/null)" ] || missing+=(libgl1-mesa-dri)
  install "${missing[@]}"
}

# Quiet unless something is wrong.
build() {
  local output
  output=$(dotnet build "$1" -c Release -v q --nologo 2>&1) && return
  printf '%s\n' "$output" >&2
  return 1
}

# One line that moves on. Where nobody watches, only the beginning of a piece of work is told.
tell() {
  if [ -t 1 ]; then printf '\r\033[K%.79s' "$1${2:+: $2}"; elif [ -z "${2:-}" ]; then echo "$1 …"; fi
}

# aloud WHAT COMMAND …: runs something long and tells each of its lines as it comes. Should it fail, everything it said stays to be read.
aloud() {
  local what=$1 said line
  shift
  said=$(mktemp)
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

# Builds projects and names each part that is done, and what is wrong.
build_aloud() {
  tell "Building Tarnwick"
  aloud "Building Tarnwick" build_parts "$@"
}

# The program starts slower, and its screens open slower, when it must compile itself while somebody plays.
compile_ahead() {
  local program limit=""
  [ -z "$(command -v timeout)" ] || limit="timeout 100"
  for program; do
    [ "$program" != Content/Builder ] || continue
    tell "Building Tarnwick" "$program for this machine"
    $limit dotnet msbuild .ci/Ahead.csproj -restore -t:CompileAhead -p:Program="$program" -v:q --nologo >/dev/null 2>&1 && continue
    [ ! -t 1 ] || printf '\r\033[K'
    echo "The program could not be compiled for this machine beforehand. It plays all the same, but starts slower."
    return 0
  done
  [ ! -t 1 ] || printf '\r\033[K'
}

build_parts() {
  local project known=" " total count=0 name arrow
  total=$(($(ls */*.csproj Content/Builder/*.csproj | wc -l) + $# - 2))
  for project; do
    dotnet build "$project" -c Release -v m --nologo || return 1
  done | while read -r name arrow line; do
    case "$arrow $known $line" in
      "-> "*" $name "*) ;;
      "-> "*) known+="$name "; count=$((count + 1)); echo "$name, $count of $total" ;;
      *error* | *warning*) echo "$name $arrow $line" ;;
      *) [ "$name" != Restored ] || echo "packages for $(basename "$arrow" .csproj)" ;;
    esac
  done
}
