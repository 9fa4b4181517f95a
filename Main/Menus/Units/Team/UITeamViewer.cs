/*
 * Shows the team as a row of figures and keeps it in a TeamHandler. Init and InitCastle both go
 * through Show, which loads the stored members from `heroes`, gives each a place and sorts the
 * row, so `heroes` must be set first. AddUnit and RemoveUnit then change the handler and the
 * places together. Each figure holds a layer from layersEmpty until its hero leaves, and emptied
 * places are used again.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// The team from behind, so the last hero comes first.
public sealed class UITeamViewer : Component
{
    /// <summary>
    /// GameConstants.maxUnitsPerTeam must not exceed this, or no hero gets a layer.
    /// </summary>
    const int managedLayers = 4;

    public readonly SceneObject places = new("Places", RectTransform.Fill(), new Row { childAlignment = Anchor.LowerCenter });

    /// Shown while the team is empty.
    readonly SceneObject nobody = new("Nobody", RectTransform.Fill());
    readonly Label advice = Skin.Words("", 34, wrap: false, smallest: 22);

    readonly List<EditTeamUnitViewer> unitList = [];
    /// <summary>
    /// True means free, and the index is the layer's number. Empty until Show has run.
    /// </summary>
    List<bool> layersEmpty = [];
    TeamHandler team = new([]);
    /// <summary>
    /// Set by Init only, so CreateTeamConfig needs a viewer started with a stored team, not with
    /// InitCastle.
    /// </summary>
    TeamConfig? teamConfig;
    Action<PlayableUnitConfig>? onUnitClickCallback;
    IBoostConfig? boostConfig;
    /// <summary>
    /// Set by AddUnit and RemoveUnit, not by loading, and it stays true from then on.
    /// EditTeam.TakeOver uses it to decide whether there are changes to carry over.
    /// </summary>
    bool teamEdited;
    float sizeScale = 1;

    public bool IsTeamEdited() => teamEdited;

    public IReadOnlyList<PlayableUnitConfig> GetTeamUnitConfigs() => team.GetTeamUnitConfigs();

    public List<int> GetUnitIds() => team.GetUnitIds();

    public bool TeamContains(PlayableUnitConfig config) => team.Contains(config);

    /// The heroes to choose from.
    public IReadOnlyList<PlayableUnitConfig> heroes = [];

    public void Init(TeamConfig? stored, Action<PlayableUnitConfig>? click, IBoostConfig? boosts)
    {
        teamConfig = stored;
        Show(click, boosts, t => t.Init(stored));
    }

    public void InitCastle(List<AccountCastlePlayerUnit> stored, Action<PlayableUnitConfig>? click, IBoostConfig? boosts) =>
        Show(click, boosts, t => t.Init(stored));

    void Show(Action<PlayableUnitConfig>? click, IBoostConfig? boosts, Action<TeamHandler> load)
    {
        // Has to run before places are created, because GetEmptyViewer applies sizeScale only to
        // new ones.
        Setup();
        boostConfig = boosts;
        onUnitClickCallback = click;
        team = new(heroes);
        layersEmpty = [.. Enumerable.Repeat(true, managedLayers)];
        load(team);
        // Calls AddViewerUnit rather than AddUnit: the handler already has these heroes, and
        // loading must not count as an edit.
        foreach (var hero in team.GetTeamUnitConfigs())
            AddViewerUnit(hero);
        SortTeam();
    }

    /// Shrinks the places to fit a full team.
    void Setup()
    {
        var size = owner.rect!.Size;
        var width = size.X / GameConstants.maxUnitsPerTeam;
        if (EditTeamUnitViewer.Width > width)
            sizeScale = width / EditTeamUnitViewer.Width;
        if (EditTeamUnitViewer.Height > size.Y)
            sizeScale = size.Y / EditTeamUnitViewer.Height;
    }

    void AddViewerUnit(PlayableUnitConfig config)
    {
        var layer = GetEmptyLayerAndRetain();
        // The hero stays in the team but has no figure.
        if (layer < 0)
        {
            Log.Error("Cannot add a unit in the viewer (no layer available).");
            return;
        }
        // Without a boost config this stays empty and no boost line is shown. The keys are text
        // keys for the lines.
        var boosts = new Dictionary<string, BoostData>();
        boostConfig?.GetStartingBoost(config.unitData!, boosts);
        GetEmptyViewer().Init(config.unitData!, config, layer, onUnitClickCallback, boosts);
    }

    /// <summary>
    /// Takes the lowest free layer and marks it as used, or returns -1 if there is none.
    /// </summary>
    int GetEmptyLayerAndRetain()
    {
        if (layersEmpty.Count < GameConstants.maxUnitsPerTeam)
        {
            Log.Error(
                $"The team viewer is currently limited to manage 4 units per team. Please define GameConstants.maxUnitsPerTeam inferior or equal to 4 (currently set to {GameConstants.maxUnitsPerTeam})"
            );
            return -1;
        }
        // IndexOf gives -1 when all are taken. With layers 0 and 2 in use it gives 1.
        var free = layersEmpty.IndexOf(true);
        // Layers beyond the team's size are not given out: with three heroes per team, index 3 is
        // refused.
        if (free >= GameConstants.maxUnitsPerTeam)
            return -1;
        if (free >= 0)
            layersEmpty[free] = false;
        return free;
    }

    void ReleaseLayer(int layer) => layersEmpty[layer] = true;

    EditTeamUnitViewer GetEmptyViewer()
    {
        // Prefers an emptied place, so changing heroes back and forth does not pile up objects.
        if (unitList.Find(v => v.GetUnitData() == null) is { } free)
            return free;
        var place = EditTeamUnitViewer.Create();
        place.owner.localScale = new(sizeScale);
        places.Add(place.owner);
        unitList.Add(place);
        return place;
    }

    /// <summary>
    /// Each hero in turn moves to the front of the row, so the order A, B, C ends as C, B, A.
    /// Heroes of equal priority may come in either order, as List.Sort is not stable.
    /// </summary>
    void SortTeam()
    {
        team.Sort();
        ShowWhetherEmpty();
        foreach (var hero in team.GetTeamUnitConfigs())
            if (GetUnitViewer(hero) is { } place)
                place.owner.SiblingIndex = 0;
    }

    /// <summary>
    /// Compares the unitData object, so another config of the same hero finds the place, too, if it
    /// shares that object. Null if the hero has no figure.
    /// </summary>
    public EditTeamUnitViewer? GetUnitViewer(PlayableUnitConfig config) =>
        unitList.Find(v => ReferenceEquals(v.GetUnitData(), config.unitData));

    /// <summary>
    /// The caller first makes sure that the hero is not a member yet and that there is room, as
    /// EditTeam.SelectUnit does.
    /// </summary>
    public void AddUnit(PlayableUnitConfig config)
    {
        team.AddUnit(config);
        AddViewerUnit(config);
        SortTeam();
        teamEdited = true;
    }

    public void RemoveUnit(PlayableUnitConfig config)
    {
        team.RemoveUnit(config);
        if (GetUnitViewer(config) is { } place)
        {
            // The layer is read and freed before the place is emptied. Without this, the layers
            // would run out after a few changes.
            ReleaseLayer(place.GetLayer());
            place.Deactivate();
        }
        // No sorting is needed, since a removal keeps the order of the others.
        ShowWhetherEmpty();
        teamEdited = true;
    }

    void ShowWhetherEmpty()
    {
        nobody.Active = team.GetTeamUnitConfigs().Count == 0;
        places.Active = !nobody.Active;
        List<PlayableUnitConfig> admitted = [.. heroes.Where(h => !h.Locked)];
        // TrueForAll is true for an empty list, so the count is checked, too. If all heroes are
        // locked, the usual advice appears, not the one for worn out heroes.
        var isWornOut = admitted.Count > 0 && admitted.TrueForAll(h => h.startingHpPercentage <= 0);
        advice.text = TextProvider.GetText(isWornOut ? "EDIT_TEAM_WORN_OUT" : "EDIT_TEAM_CHOOSE");
    }

    /// The stored team with the current heroes.
    public TeamConfig CreateTeamConfig()
    {
        // Builds a new object, so the stored team keeps its members. Identity, type and slot are
        // taken over, and the ids follow the order of battle.
        var edited = new TeamConfig
        {
            id = teamConfig!.id,
            teamType = teamConfig.teamType,
            slot = teamConfig.slot,
        };
        foreach (var id in GetUnitIds())
            edited.AddUnit(id);
        return edited;
    }

    public static UITeamViewer Create(RectTransform rect)
    {
        var viewer = new UITeamViewer();
        // A seal of 340 and a gap of 46 make 386, the width of a place at full scale.
        var seals = new SceneObject("Seals", RectTransform.Fill(), new Row { childAlignment = Anchor.LowerCenter, spacing = 46 });
        for (var i = 0; i < GameConstants.maxUnitsPerTeam; i++)
            seals.Add(
                new SceneObject(
                    "Seal",
                    Skin.Middle(340, 128),
                    new Piece("team-seal")
                    {
                        raycastTarget = false,
                        preserveAspect = true,
                        color = Color.White.WithAlpha(0.6f),
                    }
                )
            );
        return new SceneObject("Team", rect)
        {
            viewer.nobody.With(
                seals,
                Skin.Art("panel-glass", Skin.Middle(900, 92)).With(Skin.Text(viewer.advice, RectTransform.Fill(30, 30, 0, 8)))
            ),
            viewer.places,
        }.Add(viewer);
    }
}
