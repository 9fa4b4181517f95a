/*
 * Shows whom a blessing applies to and supplies the words for its tooltip. Tell must come first,
 * because the picture, the size and the texts all depend on the blessing it stores. It looks the
 * hero up once and keeps it, while trait and class icons are asked of the content anew on each
 * read. Other kinds of target, and a hero that is not found, count as having no picture and get
 * the wider shape.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

/// The target of a blessing: an icon of its class or trait, the face of a hero, or the place for its name. A tap explains it.
public sealed class BlessingTarget : LoadedImage, IToolTipHandler
{
    /// Shown for a single hero.
    public readonly LoadedImage face = HeroFace.Create(Skin.Middle(92, 95));

    BlessingData blessing = null!;
    PlayableUnitData? hero;

    static GameDataManager? Content => GameDataManager.Current;

    /// Targets without a picture are shown by name.
    public bool HasPicture => hero != null || TraitOrClass != null;

    public void Tell(BlessingData data)
    {
        blessing = data;
        // Stays null when there is no content or no unit bears the reference; the tooltip then has
        // an empty name. It is set before the size below, which depends on it through HasPicture.
        hero =
            data.targetType == BlessingData.TargetType.SpecificUnit
                ? Content?.GetPlayableUnitDataList().Values.FirstOrDefault(u => u.unitNameReference == data.targetUnit)
                : null;
        owner.rect!.sizeDelta = new(HasPicture ? 54 : 208, 54);
        face.owner.Active = hero != null;
        face.owner.Need<Piece>().raycastTarget = true;
        if (hero != null)
            face.LoadIcon(new($"portrait/{hero.name}"));
        LoadIcon(TraitOrClass);
    }

    AssetReference? TraitOrClass =>
        blessing.targetType switch
        {
            BlessingData.TargetType.SpecificRace => Content?.GetTraitIcon(blessing.targetRace),
            BlessingData.TargetType.SpecificClass => Content?.GetClassIcon(blessing.targetClass),
            _ => null,
        };

    /// <summary>
    /// Serves the kinds that have no case of their own in the tooltip texts. The invariant upper
    /// case keeps the key the same in every system language.
    /// </summary>
    string Key(string what) => $"BLESSING_TARGET_{blessing.targetType.ToString().ToUpperInvariant()}_{what}";

    AssetReference? IToolTipHandler.Icon => TraitOrClass;
    string IToolTipHandler.NameKey =>
        blessing.targetType switch
        {
            BlessingData.TargetType.SpecificRace => Content?.GetTraitName(blessing.targetRace) ?? "",
            BlessingData.TargetType.SpecificClass => Content?.GetClassName(blessing.targetClass) ?? "",
            BlessingData.TargetType.SpecificUnit => hero?.nameLoca ?? "",
            _ => Key("TITLE"),
        };
    string IToolTipHandler.DescKey =>
        blessing.targetType switch
        {
            BlessingData.TargetType.SpecificRace => Content?.GetTraitDescriptionLoca(blessing.targetRace) ?? "",
            BlessingData.TargetType.SpecificClass => Content?.GetClassDescriptionLoca(blessing.targetClass) ?? "",
            BlessingData.TargetType.SpecificUnit => "BLESSING_TARGET_UNIT_DESC",
            _ => Key("DESC"),
        };
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    bool IToolTipHandler.ToolTipCondition => true;
}
