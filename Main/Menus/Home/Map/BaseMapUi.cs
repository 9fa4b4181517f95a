using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// A world map: regions in a row, the battles in them, and the way into a battle.
/// The map itself lies in the world, behind the menu that carries this component.
public abstract partial class BaseMapUi : Component
{
    /// The buttons; hidden while the map plays an animation.
    public readonly SceneObject interfacePanel = new("Interface", RectTransform.Fill());

    /// Fades them in again.
    protected OpacityFadeIn? fadeIn;

    /// The selected battle's name and button.
    protected readonly SceneObject stageLauncherObject = new("Battle", Skin.AtBottomRight(24, 20, 368, 198));
    public readonly Label battleTitle = Skin.Words("", 32, smallest: 20);
    readonly Label battleHint = Skin.Words("", 26, Color.Hex("#FFE081"), wrap: false, smallest: 18);

    /// Shows the name of a region that has just been unlocked.
    public readonly Label regionText = Skin.Words("", 78);
    public readonly CanvasGroup regionTextGroup = new() { alpha = 0, blocksRaycasts = false };
    public BattleModeEnum gameMode;

    /// How many regions beyond the furthest one are shown.
    public int regionPreviewCount;

    /// Shows the beginning of one more region, in the fog.
    public bool addPartialAccessibilityNextRegion;

    public MapCameraAllowedDirections cameraAllowedMoves = MapCameraAllowedDirections.Horizontal;
    readonly MenuSound crownAppearSound = SoundAssets.Sound("crown");
    readonly BaseMapAnimationParameters animParams = new();

    protected List<RegionData> regionList = [];
    protected BattleNode? currentStartingBattleNode;
    protected UiRegion? currentRegion;
    readonly MapStage stage;
    protected readonly SceneObject worldMapTransform;
    protected readonly SceneObject playerTransform;
    protected readonly MapCamera mapCamera;
    readonly SceneObject? leftClouds;
    readonly SceneObject? rightClouds;
    Vector2 currentCameraPosition;
    Vector3 initialCameraPosition;
    bool fogIsAnimated;

    public BattleNode? SelectedBattleNode { get; private set; }

    protected static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    public bool readyAndLoaded { get; protected set; }
    public bool actionsLocked { get; private set; }
    public UiRegion? CurrentRegion => currentRegion;

    public Camera GetMapCamera() => mapCamera.MyCamera;

    /// The <paramref name="world"/> holds the camera, the player's marker and the fog.
    protected BaseMapUi(SceneObject world)
    {
        worldMapTransform = world;
        playerTransform = world.Find("PlayerToken")!;
        leftClouds = world.Find("LeftClouds");
        rightClouds = world.Find("RightClouds");
        stage = new(world);
        mapCamera = stage.camera;
        mapCamera.SetMapUi(this);
    }

    protected override void OnCreate()
    {
        owner.Add(stage);
        mapCamera.allowedDirections = cameraAllowedMoves;
        initialCameraPosition = mapCamera.owner.position;
    }

    /// The selected battle's name over its <paramref name="button"/>, in the lower right corner, with room for another line
    /// <paramref name="above"/>.
    public SceneObject Launcher(SceneObject button, float above = 0)
    {
        button.Need<Button>().isMain = true;
        return stageLauncherObject.With(
            Skin.Art("panel-glass", Skin.At(0, -above, 368, 66 + above)),
            new SceneObject("Name", Skin.At(12, 6, 344, 50), battleTitle),
            Skin.Art("panel-glass", Skin.At(0, -50 - above, 368, 46))
                .With(Skin.Text(battleHint, RectTransform.Fill(12, 12, 0, 6)))
                .Hidden(),
            button
        );
    }

    protected virtual List<RegionData> Regions => GameDataManager.Current?.GetRegionList(gameMode)?.regionList ?? [];

    protected override void OnStart()
    {
        OnRegionListLoaded(Regions);
        World.LowMemory += OnLowMemory;
    }

    protected void OnRegionListLoaded(List<RegionData> regions)
    {
        regionList = regions;
        foreach (var region in regions)
            History.RegisterRegion(region);
        RecomputeLastUnlocks();
        InitOnCurrentRegion(gameMode);
    }

    /// Finds the furthest unlocked battle, and in the story the next tower.
    void RecomputeLastUnlocks()
    {
        if (regionList.Count == 0)
            return;
        var progress = History.GetBattleProgress<BattleProgress>(gameMode)!;
        progress.bestBattle = null;
        if (progress is StoryProgress story)
            story.bossBattleId = regionList
                .SelectMany(r => r.bossBattleSequenceIds)
                .FirstOrDefault(id => !History.IsBattleFinished(id), -1);
        var reached = regionList.TakeWhile(r => r.GetBattleDatas() is [var first, ..] && History.IsUnlocked(first)).LastOrDefault();
        // Star battles lie beside the path: a locked one does not end it.
        progress.bestBattle = reached
            ?.GetBattleDatas()
            .Where(b => b.nodeType != BattleNodeEnum.Type.SPOT_STAR)
            .TakeWhile(History.IsUnlocked)
            .LastOrDefault();
    }

    void InitOnCurrentRegion(BattleModeEnum mode)
    {
        var regionId = History.GetBattleProgress<BattleProgress>(mode)!.GetRegionId();
        playerHigestUnlockedRegion = Math.Max(0, regionList.FindIndex(r => r.internalId == regionId));
        // Until the map is in place, other lands are in view, whose pictures would be loaded.
        mapCamera.MyCamera.Enabled = false;
        InitStartingRegion(playerHigestUnlockedRegion);
        LockActions(false);
    }

    protected virtual void InitStartingRegion(int regionIndex)
    {
        if (regionList.Count > 0)
            SetCurrentRegion(regionIndex);
        else
            GiveUp($"There is no land for {gameMode}");
    }

    public void LockActions(bool locked)
    {
        mapCamera.SetInputLocked(locked);
        interfacePanel.Active = !locked;
        actionsLocked = locked;
    }

    public virtual void SelectBattleNode(BattleNode? node)
    {
        if (node?.BattleData is not { } battle || currentRegion?.CanStartBattle(battle) != true)
            return;
        if (SelectedBattleNode.IsAlive() && node != SelectedBattleNode)
        {
            SelectedBattleNode.Select(false);
            node.PlaySoundSelectNode();
        }
        SelectedBattleNode = node;
        node.Select(true);
        currentRegion.SelectBattleNode(node);
        battleTitle.text = battle.GetNameLoca();
        var hint = HintOf(battle);
        battleHint.owner.Parent?.Active = hint != null;
        battleHint.text = hint == null ? "" : TextProvider.GetText(hint);
    }

    /// In the story: which battles can be left out, how to get the missing stars, and that there is nothing after the last battle.
    string? HintOf(BattleData battle)
    {
        if (battle.mode != BattleModeEnum.NORMAL)
            return null;
        if (!History.IsBattleFinished(battle))
            return battle.nodeType == BattleNodeEnum.Type.SPOT_STAR ? "MAP_CAN_BE_LEFT_OUT" : null;
        if (History.GetBattleHistorySummary(battle)?.GetBestBattleStarCount() < 3)
            return "MAP_HOW_TO_GET_STARS";
        return battle == regionList[^1].GetBattleDatas()[^1] ? "MAP_STORY_IS_READ" : null;
    }

    public virtual void OnBattleButton()
    {
        if (SelectedBattleNode?.BattleData is { } battle)
            TryOpenEditTeam(battle);
    }

    public void TryOpenEditTeam(BattleData battle)
    {
        if (currentRegion?.CanStartBattle(battle) != true)
            Log.Error($"Cannot start battle:{battle.internalId}");
        else if (Cost.CanPay(battle.costs, 1) && History.CanStart(battle))
            OpenEditTeam(battle);
    }

    public static void OpenEditTeam(BattleData battle) => Navigation.OpenMenu(new EditTeamMenuData(battle));

    /// Offset from the player's marker to the centre of the view.
    protected virtual Vector2 LookAhead => Vector2.Zero;

    Vector2 CameraPlace => new Vector2(playerTransform.position.X, playerTransform.position.Y) + LookAhead;

    public void ShowPlayer()
    {
        if (readyAndLoaded && playerTransform.Active)
            mapCamera.SnapTo(CameraPlace);
    }

    public void ScrollTo(float regionPercentage) => mapCamera.ScrollTo(regionPercentage);

    public void ScrollTo(Vector2 position) => mapCamera.ScrollTo(position);

    public void SnapTo(float regionPercentage)
    {
        mapCamera.SnapTo(regionPercentage);
        ComputeLighting();
    }

    public void SnapTo(Vector2 position)
    {
        mapCamera.SnapTo(position);
        ComputeLighting();
    }

    public virtual void BeforeDestroyed() => worldMapTransform.Destroy();

    protected override void OnDestroy()
    {
        World.LowMemory -= OnLowMemory;
        foreach (var region in loadedRegionCache.Values)
            region.Release();
        loadedRegionCache.Clear();
    }
}
