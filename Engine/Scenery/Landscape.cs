namespace Tarnwick.Engine;

public static class Landscape
{
    /// An object with one child for each layer, back to front. Depth grows by <paramref name="step"/> from the front layer to the back.
    /// Whoever moves the camera moves the layers: by (1 - move) of its way they stay behind it.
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
