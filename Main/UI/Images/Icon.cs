using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// An image that draws nothing while it has no sprite.
public class Icon : Image
{
    public override void Draw(DrawList list, float alpha)
    {
        if (Shown != null)
            base.Draw(list, alpha);
    }
}
