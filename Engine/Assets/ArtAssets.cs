namespace Tarnwick.Engine;

/// Registers readers for what the art builder makes: pages, atlases and their sprites, figures, effects and landscapes.
public static class ArtAssets
{
    /// Pictures for interfaces, stages, regions and effects are drawn at about their own size. They need no smaller copies, which take
    /// memory.
    static readonly string[] drawnAtTheirSize =
    [
        "start",
        "title",
        "screens",
        "skillcards",
        "backdrops",
        "shows/",
        "large/",
        "effects",
        "stages/",
        "regions/",
        "things/curtain",
        "things/fog",
    ];

    public static void Register()
    {
        Assets.Register(s =>
        {
            // The neighbours of a land are often not seen.
            if (s.Key.StartsWith("regions/"))
                return Png.ReadLater(s.Key, s.Read());
            using var png = s.Read();
            var texture = Png.ReadForWindow(s.Key, png.Span, !Array.Exists(drawnAtTheirSize, s.Key.StartsWith));
            Texture.WillBeSeen?.Invoke(texture);
            return texture;
        });
        Assets.Register(s => AtlasData.Read(s.Bytes(), page => s.Need<Texture>(Beside(s.Key, page))));
        Assets.Register(s =>
            s.Need<AtlasData>(s.Container ?? throw new FileNotFoundException($"No sprite is called \"{s.Key}\"")).Find(s.Key)
            ?? throw new FileNotFoundException($"\"{s.Container}\" holds no \"{s.Key}\"")
        );
        Assets.Register(s =>
            SkeletonData.Read(
                s.Key[(s.Key.LastIndexOf('/') + 1)..],
                s.Bytes(),
                s.Need<AtlasData>(s.Key + ".atlas"),
                Sprite(s, "soft-shadow")
            )
        );
        Assets.Register(s =>
        {
            // Effects look up their sprites when they are first played. By then their atlas must be loaded.
            s.Need<AtlasData>("effects.atlas");
            return new EffectBook(s.Bytes(), name => Sprite(s, name));
        });
        Assets.Register(s => SceneryData.Read(s.Key[(s.Key.LastIndexOf('/') + 1)..], s.Bytes(), name => Sprite(s, name)));
    }

    static Sprite? Sprite(AssetSource source, string name) => Assets.IsKnown(name) ? source.Need<Sprite>(name) : null;

    static string Beside(string key, string file) => key[..(key.LastIndexOf('/') + 1)] + file;
}
