/*
 * Takes one battle from loading to play, and back again on a restart. Load runs as a routine in
 * which scenery, game data, sides, effects and scripts must be ready before the rules are set and
 * Begin starts the fight. From then on callbacks of the human side drive the flow: the end of the
 * battle intro starts turn 0, the end of a turn intro may switch on auto battle. ResetBattle keeps
 * the loaded content, resets sides and scripts, and joins the same path at Begin. OnDestroy gives
 * back the effects, script content and scenery.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Flag = Tarnwick.Records.BattleScriptRunner.Flag;

namespace Tarnwick.Main.Battle;

/// Runs one battle: loads the environment, creates both sides and plays the turns. Its files: loading and restarting (this one), turns,
/// results, units, services for scripts and interface, time, the end.
public partial class BattleRunner : Component, IScriptedBattle
{
    readonly Func<SceneObject> deathAnimTemplate = DeathAnim.Create;
    public UltimateSkillCinematicController? ultimateSkillCinematicController;
    readonly AssetReference defaultMusic = new("music/battle");

    // In seconds.
    const float delayBetweenTurns = 0.5f;
    const float delayAfterBattle = 1;
    const float resetDelay = 0.3f;

    /// <summary>
    /// The order matters: InitializePlayers adds the human side first and the opponent second, and
    /// FillGauges addresses the opponent by index 1.
    /// </summary>
    readonly List<PlayerController> playerControllers = [];
    BattleScriptRunner? battleScriptRunner;
    BattleRecorder? battleRecorder;
    AssetHandle<SceneryData>? sceneAsyncLoadHandler;
    float previousTimeScale = 1;

    /// Passives before the start of the battle show no numbers.
    bool battleStarted;

    /// Auto battle is switched on after the intro of the first turn if the player used it last time. A tutorial in that turn can prevent it
    /// first, because auto battle hides the buttons.
    bool isAutoBattleDue;

    /// For menus, tools and tests. Parts of the battle get it in their constructors.
    public static BattleRunner? Instance { get; private set; }
    public BattleLib.Battle Battle { get; } = new();

    /// Null until <see cref="LoadBattle"/>, which the game calls as soon as the scene exists.
    public BattleLaunchConfig LaunchConfig { get; private set; } = null!;
    public HumanController? HumanController { get; private set; }

    public event Action? OnBattleStartEvent;
    public event Action? OnTurnIntroFinishedEvent;

    BattleData Data => LaunchConfig.battle;

    public bool IsScriptRunning => battleScriptRunner?.IsScriptRunning() == true;

    protected override void OnCreate() => Instance = this;

    public void LoadBattle(BattleLaunchConfig config)
    {
        StartRoutine(Load(config));
        config.TrackBattle();
    }

    IEnumerator Load(BattleLaunchConfig config)
    {
        KeepScreenAwake(true);
        LaunchConfig = config;
        yield return LoadEnvironment();
        while (GameDataManager.Current == null)
            yield return null;
        if (!config.offlineMode)
            TrackingManager.TrackBattleStatus(MISSION_STATUS.STARTED, config.battle, config.eventData, config.playerUnitList);
        if (!config.disableRecord)
            (battleRecorder = new()).Init(config);
        // OnDestroy puts this value back on the clock, so it is read before the battle sets its
        // own scales.
        previousTimeScale = Clock.Scale;
        globalTimeScale = 1;
        battleTimeScale = 1;
        InitializePlayers();
        // The config holds one list per side. A null list counts as empty and blessings without a
        // skill drop out; with nothing left, TrueForAll is true at once and the loop does not
        // wait.
        var blessings = (config.blessingsList ?? []).SelectMany(side => side).Select(b => b.skillData).OfType<SkillData>().ToList();
        blessings.ForEach(b => b.PreloadFx());
        while (!blessings.TrueForAll(b => b.IsFXPreloaded()))
            yield return null;
        while (!playerControllers.TrueForAll(p => p.IsReady()))
            yield return null;
        ComputeFxPositions();
        battleEndRegistered = false;
        battleScriptRunner = new(this);
        var scripts = new BattleScriptFactory(this);
        // Asked once, so one answer decides for all scripts: if the battle counts as finished,
        // those with onlyOnFirstClear are left out and the others stay. ResetBattle reuses the
        // scripts chosen here without filtering again.
        var isKnown = IsFinishedBefore;
        foreach (var script in Data.battleScripts.Where(s => !s.onlyOnFirstClear || !isKnown))
            battleScriptRunner.AddScript(scripts.CreateBattleScript(script));
        battleScriptRunner.PreloadContent();
        while (!battleScriptRunner.IsContentPreloaded())
            yield return null;
        // The sides are already in Battle, because AddSide created them there. The rules must
        // follow before Begin, which applies the passives.
        Battle.Init(BattleRunnerInstant.RulesOf(Data, GameDataManager.Current.defaultBattleConfig!), config.battleToken);
        Begin();
        SceneFieldManager.instance.FadeOut();
    }

    /// <summary>
    /// Offline battles count as unfinished without a look at the user's history, so their
    /// first-clear scripts are included each time they load.
    /// </summary>
    protected virtual bool IsFinishedBefore => !LaunchConfig.offlineMode && UserInfo.Get().BattleHistoryManager.IsBattleFinished(Data);

    /// If the content has no such scenery, the field is empty.
    IEnumerator LoadEnvironment()
    {
        var data = new SceneryData();
        if (Assets.IsKnown(Data.battleSceneRef))
        {
            // Kept in the field before the wait, so that OnDestroy can release the handle even if
            // loading has not ended.
            var loading = sceneAsyncLoadHandler = Assets.Load<SceneryData>(Data.battleSceneRef!);
            yield return loading;
            if (loading.Result != null)
                data = loading.Result;
            else
                Log.Error($"The stage \"{Data.battleSceneRef}\" cannot be loaded: {loading.Error}");
        }
        Sprite? glow = null;
        Pieces.Get("glow", found => glow = found);
        owner.Add(BattleStage.Create(data, glow, ultimateSkillCinematicController));
    }

    protected virtual void InitializePlayers()
    {
        var scene = owner.GetBelow<BattleSceneManager>()!;
        HumanController = AddSide(CreateHuman, scene, BattleSceneManager.TeamSide.Left, 0);
        HumanController.CreateTeam(LaunchConfig.playerUnitList);
        HumanController.OnBattleIntroAnimEnd += OnBattleIntroAnimationFinishedEvent;
        HumanController.OnTurnIntroAnimEnd += OnTurnIntroAnimationFinishedEvent;
        var other = AddSide(side => new BotController(side), scene, BattleSceneManager.TeamSide.Right, Data.enemyTeamSlotIndex);
        other.CreateTeam(Data.GetEnemyList());
        FillGauges();
        battleRecorder?.AddHumanPlayer(HumanController, LaunchConfig.playerUnitList);
        battleRecorder?.AddBotPlayer(other, Data.GetEnemyList(), Data.mode == BattleModeEnum.CASTLE);
    }

    protected virtual HumanController CreateHuman(SideOfBattle side) => new(side);

    /// <summary>
    /// Creates the player in the rules, binds it to its team slot and puts the controller into the
    /// scene before Init. InitializePlayers creates the team only afterwards, when the side is in
    /// the list.
    /// </summary>
    T AddSide<T>(Func<SideOfBattle, T> create, BattleSceneManager scene, BattleSceneManager.TeamSide side, int teamSlot)
        where T : PlayerController
    {
        var controller = create(new(this, Battle.CreatePlayer(), scene, scene.GetTeamSlot(side, teamSlot)));
        // The units of the side need the list of sides during their creation.
        playerControllers.Add(controller);
        owner.Add(new SceneObject(typeof(T).Name, controller));
        controller.Init();
        return controller;
    }

    /// <summary>
    /// Runs on load and again on a restart, after the sides have been reset. The gauge size is set
    /// for every side before energy is added.
    /// </summary>
    void FillGauges()
    {
        foreach (var side in playerControllers)
            side.GetBattleLibPlayer().ultimateSkillGaugeSize = GameConstants.ultimateSkillGaugeSize;
        // A launch value of -1 means that the battle's own value applies. Example: with 30 in the
        // launch config and 10 in the battle, this call adds 30 and the one below 10; with -1 both
        // add 10.
        AddCustomSkillEnergy(
            LaunchConfig.initialUltimateGauge == -1 ? Data.initialUltimateGaugeValue : LaunchConfig.initialUltimateGauge,
            null
        );
        playerControllers[1].GetBattleLibPlayer().AddUltimateSkillEnergy(Data.initialUltimateGaugeValue);
    }

    void Begin()
    {
        // Has to run while battleStarted is still false, otherwise these passives would show
        // numbers.
        ApplyPassiveEffects(LaunchConfig.blessingsList);
        OnBattleStartEvent?.Invoke();
        battleStarted = isAutoBattleDue = true;
        StartMusic();
        BattleSounds.Play(BattleSounds.Of("fight-start"));
    }

    public void StartMusic() =>
        SoundManager.instance.PlayMusic(new MusicConfigAssetReference((Assets.IsKnown(Data.music) ? Data.music! : defaultMusic).Key));

    /// Called once per battle. Restores the player's choice from the last battle of this mode.
    void SetAutoBattle()
    {
        // Cleared before the checks, so a refusal is final and later turn intros do not try again
        // until Begin sets it anew.
        isAutoBattleDue = false;
        if (!UserHelper.GetAutoModeKeepForBattleSave() || !UserHelper.GetAutoModeKeepForBattleSave(Data.mode))
            return;
        if (HumanController?.Hud is { } hud && !hud.PreventAutoButtonPress() && !hud.PreventAutoButtonPressForBattle())
            HumanController.SetAutoBattle();
    }

    void OnBattleIntroAnimationFinishedEvent()
    {
        battleScriptRunner!.SetFlagValue(Flag.StartBattle, 1);
        if (battleScriptRunner.HasUnitConditionScript())
            foreach (var side in playerControllers)
            {
                // Removing first keeps a single subscription per side if the intro ends again
                // after a restart; removing an absent handler does nothing.
                side.OnUnitActionStartEvent -= CheckBattleUnitScripts;
                side.OnUnitActionStartEvent += CheckBattleUnitScripts;
            }
        StartRoutine(StartTurn(0));
    }

    void OnTurnIntroAnimationFinishedEvent()
    {
        // Listeners come first, so that a lock they put on the auto button is seen by
        // SetAutoBattle.
        OnTurnIntroFinishedEvent?.Invoke();
        if (isAutoBattleDue)
            SetAutoBattle();
    }

    /// Restarts the battle while the screen is covered by the curtain. The caller has lowered it.
    public virtual IEnumerator ResetBattle()
    {
        KeepScreenAwake(true);
        var curtain = SceneFieldManager.instance.GetFadingTransition();
        while (curtain?.IsFadingIn() == true)
            yield return null;
        yield return Wait.Seconds(resetDelay);
        ultimateSkillCinematicController?.ForceStop();
        SetTimeScale(1);
        DestroyUnitIfNeeded();
        currentUnitResurrecting.Clear();
        battleStarted = false;
        battleRecorder?.Restart(LaunchConfig.battleToken);
        foreach (var side in playerControllers)
            side.Restart();
        FillGauges();
        while (!playerControllers.TrueForAll(p => p.IsReady()))
            yield return null;
        battleEndRegistered = false;
        battleScriptRunner!.Restart();
        Battle.Restart(LaunchConfig.battleToken);
        Begin();
        curtain?.FadeOut();
        LaunchConfig.TrackBattle();
    }

    protected override void OnFrame() => battleScriptRunner?.Update(Clock.Step);

    protected override void OnDestroy()
    {
        KeepScreenAwake(false);
        battleRecorder?.Close();
        // Null in spite of its type if the runner is destroyed before Load ran; then no time scale
        // was saved to restore.
        if (LaunchConfig != null)
        {
            Clock.Scale = previousTimeScale;
            foreach (var blessing in (LaunchConfig.blessingsList ?? []).SelectMany(side => side))
                blessing.skillData?.UnloadFx();
        }
        battleScriptRunner?.UnloadPreloadedContent();
        sceneAsyncLoadHandler?.Release();
        // Another runner may have taken over Instance in its OnCreate; that one must stay.
        if (Instance == this)
            Instance = null;
    }
}
