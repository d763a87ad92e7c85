/*
 * Turns the blur on once the element has its first layout, and off on disposal or removal. The
 * isOn flag pairs each UIBlurStart with one UIBlurEnd, so repeated calls do nothing.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Shows a blurred image of the scene behind it, from its first layout until it is disposed or removed.</summary>
public class MBlurElement : Element
{
    bool isOn;
    float spread = UIBlur.Strong;

    public MBlurElement() => On<GeometryChangedEvent>(OnFirstLayout);

    public void BlurStart()
    {
        // Without a root there is no area to pass to the blur.
        if (Root == null || isOn)
            return;
        isOn = true;
        UIBlur.UIBlurStart(WorldBox, Root.WorldBox, spread);
        Style.BackgroundImage = new BackdropPicture(UIBlur.BlurTexture);
    }

    public void Dispose()
    {
        if (!isOn)
            return;
        isOn = false;
        UIBlur.UIBlurEnd(spread);
        Style.BackgroundImage = null;
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        if (from.Flag("light"))
            spread = UIBlur.Light;
    }

    protected override void OnDetached() => Dispose();

    void OnFirstLayout(GeometryChangedEvent e)
    {
        // Runs once only: after a Dispose, BlurStart must be called to show the blur again.
        Off<GeometryChangedEvent>(OnFirstLayout);
        BlurStart();
    }
}
