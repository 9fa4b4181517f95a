using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

/// Whom a blessing is for: a class, a family, one hero, or a word. A tap tells more.
public sealed class BlessingTarget : LoadedImage, IToolTipHandler
{
    BlessingData blessing = null!;
    PlayableUnitData? hero;

    static GameDataManager? Content => GameDataManager.Current;

    public bool HasIcon { get; private set; }

    public void Tell(BlessingData data)
    {
        blessing = data;
        hero =
            data.targetType == BlessingData.TargetType.SpecificUnit
                ? Content?.GetPlayableUnitDataList().Values.FirstOrDefault(u => u.unitNameReference == data.targetUnit)
                : null;
        // Of somebody the place shows the face.
        var portrait = TraitOrClass ?? (hero == null ? null : new AssetReference($"portrait/{hero.name}"));
        HasIcon = portrait != null;
        var size = hero == null ? 54 : 104;
        (owner.rect!.sizeDelta, owner.rect.anchoredPosition) = (new(size), new(0, (54 - size) * 0.24f));
        LoadIcon(portrait);
    }

    AssetReference? TraitOrClass =>
        blessing.targetType switch
        {
            BlessingData.TargetType.SpecificRace => Content?.GetTraitIcon(blessing.targetRace),
            BlessingData.TargetType.SpecificClass => Content?.GetClassIcon(blessing.targetClass),
            _ => null,
        };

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
