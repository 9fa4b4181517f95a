namespace Tarnwick.Engine;

public static class Landscape
{
    /// An object with one child for each layer, back to front. Depth increases by <paramref name="step"/> from the front layer to the back.
    /// The caller moves the layers with the camera: each falls behind by (1 - move) of the camera's way.
    public static SceneObject Create(SceneryData data, Sprite? glow, float step = 1)
    {
        var root = new SceneObject(data.name);
        for (var i = 0; i < data.layers.Count; i++)
            root.Add(
                new SceneObject(data.layers[i].name, new SceneryLayer { data = data.layers[i], glow = glow })
                {
                    localPosition = new(0, 0, (data.layers.Count - 1 - i) * step),
                }
            );
        return root;
    }
}
