using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A picture that may still be on its way: nothing is seen until it is there.
public class Icon : Image
{
    public override void Draw(DrawList list, float alpha)
    {
        if (Shown != null)
            base.Draw(list, alpha);
    }
}
