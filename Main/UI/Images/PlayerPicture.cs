/*
 * Finds a profile picture by its id in the game data and loads it into a round face, which lies on
 * a coloured disc inside a frame.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The profile picture of a player.
public class PlayerPicture : LoadedImage
{
    /// Ignores unknown ids.
    public void LoadPlayerPicture(int pictureId)
    {
        // Without game data nothing happens either, and the picture shown before stays.
        if (GameDataManager.Current?.registryProfilePicture.Find(pictureId) is { } picture)
            LoadIcon(picture.picture);
    }

    public void LoadMine() => LoadPlayerPicture(UserInfo.Get().ProfilePicture);

    /// A round picture in a golden frame.
    public static new PlayerPicture Create(RectTransform rect)
    {
        // A round image without a sprite would draw a disc of its colour, so the face starts
        // transparent and the ground shows through. White must be given as originalColor,
        // otherwise Hide would remember the transparent colour and the loaded face would stay
        // invisible.
        var face = new RoundImage { raycastTarget = false, color = Color.White.WithAlpha(0) };
        var picture = new PlayerPicture { icon = face, originalColor = Color.White };
        var inset = rect.sizeDelta.X * 0.12f;
        return new SceneObject("Portrait", rect, new Piece("portrait") { raycastTarget = false })
        {
            new SceneObject(
                "Ground",
                RectTransform.Fill(inset, inset, inset, inset),
                new RoundImage { color = Skin.Honey, raycastTarget = false }
            ),
            new SceneObject("Face", RectTransform.Fill(inset, inset, inset, inset), face),
        }.Add(picture);
    }

    public static SceneObject Create(RectTransform rect, out PlayerPicture picture) => (picture = Create(rect)).owner;
}
