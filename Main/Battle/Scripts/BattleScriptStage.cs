using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Plays an animation of an object in the scenery. A restart of the battle restores the old one.
public sealed class BattleScriptActionPlayBackgroundAnimation : ShownScriptAction
{
    (string Name, bool Loop)? oldAnimation;

    public override void Start()
    {
        if (World.Find(data.nodeName) is not { } node)
            Log.Error($"BattleScriptActionPlayBackgroundAnimation - Node {data.nodeName} not found.");
        else if (node.GetBelow<ISkeletonView>()?.Skeleton?.Tracks is not { } tracks)
            Log.Error($"BattleScriptActionPlayBackgroundAnimation - Node {data.nodeName} has no figure.");
        else
        {
            if (tracks.Current() is { } playing)
                oldAnimation = (playing.Clip.name, playing.Loop);
            tracks.Set(data.animationName, data.animationLoop);
        }
    }

    public override void Restart()
    {
        base.Restart();
        if (oldAnimation is { } old)
            World.Find(data.nodeName)?.GetBelow<ISkeletonView>()?.Skeleton?.Tracks.Set(old.Name, old.Loop);
        oldAnimation = null;
    }
}

/// Shows an arrow at a unit or a button. A second call with the same target removes it.
public sealed class BattleScriptActionShowTutorialArrow : ShownScriptAction
{
    string nodeName = "";

    /// Counts from 1; 0 stands for no unit.
    int unitIndex;

    bool IsOnUnit => data.tutorialArrowTargetType == ArrowTargetType.Unit;

    public override void Init(BattleScriptActionData record)
    {
        base.Init(record);
        nodeName = record.nodeName;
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
