using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;
