/*
 * Holds the conditions and actions of one script and steps through the actions in the order they
 * were added. Start begins the first action and MoveToNextElement runs on until one needs time;
 * Update then drives that one and resumes the chain when it ends. Once started, the script is not
 * ready again until Restart.
 */
namespace Tarnwick.Records;

/// Actions that run one after another once all conditions hold.
public sealed class BattleScript
{
    readonly List<BattleScriptAction> actions = [];
    readonly List<BattleScriptCondition> conditions = [];
    BattleScriptAction? currentAction;
    int currentActionIndex = -1;
    bool isRunning;
    bool hasPlayed;

    public void AddCondition(BattleScriptCondition condition) => conditions.Add(condition);

    public void AddScriptAction(BattleScriptAction action) => actions.Add(action);

    /// <summary>
    /// Reaches only what has been added so far, so conditions and actions must be added before this
    /// call.
    /// </summary>
    public void SetBattleScriptRunner(BattleScriptRunner runner)
    {
        conditions.ForEach(c => c.SetBattleScriptRunner(runner));
        actions.ForEach(a => a.SetBattleScriptRunner(runner));
    }

    public bool IsRunning() => isRunning;

    /// <summary>
    /// Without conditions this is true at once, as TrueForAll holds for an empty list.
    /// </summary>
    public bool IsConditionMet() => !hasPlayed && conditions.TrueForAll(c => c.IsMet());

    public bool HasUnitCondition() => conditions.Exists(c => c is BattleScriptConditionUnit);

    public void Start()
    {
        isRunning = true;
        hasPlayed = true;
        currentActionIndex = -1;
        MoveToNextElement();
    }

    /// Actions that finish immediately all run within this call.
    public void MoveToNextElement()
    {
        // The index starts at -1, so the first step is action 0. With an instant, a slow and
        // another instant action, Start runs 0 and 1, and the Update that ends 1 runs 2.
        while (++currentActionIndex < actions.Count)
        {
            currentAction = actions[currentActionIndex];
            currentAction.Start();
            if (currentAction.IsRunning())
                return;
        }
        (currentAction, isRunning) = (null, false);
    }

    public void Update(float deltaTime)
    {
        if (!isRunning || currentAction == null)
            return;
        currentAction.Update(deltaTime);
        if (!currentAction.IsRunning())
            MoveToNextElement();
    }

    public void Restart()
    {
        isRunning = false;
        hasPlayed = false;
        currentAction = null;
        currentActionIndex = -1;
        actions.ForEach(a => a.Restart());
    }

    public void PreloadContent() => actions.ForEach(a => a.PreloadContent());

    public bool IsContentPreloaded() => actions.TrueForAll(a => a.IsContentPreloaded());

    public void UnloadPreloadedContent() => actions.ForEach(a => a.UnloadPreloadedContent());
}
