using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Something on the stage plays another clip. A new attempt of the battle gives it its old one back.
public sealed class BattleScriptActionPlayBackgroundAnimation : ShownScriptAction
{
    string nodeName = "";
    string animationName = "";
    bool loop;
    (string Name, bool Loop)? oldAnimation;

    public override void Init(BattleScriptActionData data)
    {
        nodeName = data.nodeName;
        animationName = data.animationName;
        loop = data.animationLoop;
    }

    public override void Start()
    {
        if (World.Find(nodeName) is not { } node)
            Log.Error($"BattleScriptActionPlayBackgroundAnimation - Node {nodeName} not found.");
        else if (node.GetBelow<ISkeletonView>()?.Skeleton?.Tracks is not { } tracks)
            Log.Error($"BattleScriptActionPlayBackgroundAnimation - Node {nodeName} has no figure.");
        else
        {
            if (tracks.Current() is { } playing)
                oldAnimation = (playing.Clip.name, playing.Loop);
            tracks.Set(animationName, loop);
        }
    }

    public override void Restart()
    {
        base.Restart();
        if (oldAnimation is { } old)
            World.Find(nodeName)?.GetBelow<ISkeletonView>()?.Skeleton?.Tracks.Set(old.Name, old.Loop);
        oldAnimation = null;
    }
}

/// An arrow points at a unit or a button. Shown a second time, it goes away.
public sealed class BattleScriptActionShowTutorialArrow : ShownScriptAction
{
    BattleScriptActionData data = null!;
    string nodeName = "";

    /// Counts from 1; 0 is nobody.
    int unitIndex;

    bool IsOnUnit => data.tutorialArrowTargetType == ArrowTargetType.Unit;

    public override void Init(BattleScriptActionData record)
    {
        (data, nodeName) = (record, record.nodeName);
        if (!IsOnUnit)
            return;
        if (!int.TryParse(record.nodeName, out unitIndex))
            Log.Error("Wrong unit index");
        nodeName = $"{data.tutorialArrowUnitTeam}_{unitIndex}";
    }

    public override void Start()
    {
        if (Battle.TryRemovingTutorialArrow(nodeName))
            return;
        if (!IsOnUnit || unitIndex > 0 && Battle.IsUnitAlive((int)data.tutorialArrowUnitTeam, unitIndex - 1))
            Battle.DisplayTutorialArrow(nodeName, data.transform, data.tutorialArrowTargetType);
    }
}
