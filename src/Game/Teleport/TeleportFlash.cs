/*
 * Lays a white sheet over the screen and fades it out within half a second, one frame at a time;
 * the returned task ends when the sheet is hidden again.
 */
using Engine;
using Engine.Interface;

namespace Veyra.Gameplay.Manager;

/// The picture is white for a blink.
static class TeleportFlash
{
    const float FadeTime = 0.5f, Strength = 0.7f;

    internal static async Task Show()
    {
        var root = new Root { Name = "Flash", Order = 10 };
        // Picking.Ignore keeps the sheet from catching the pointer while it is visible.
        var light = new Element { Style = { FlexGrow = 1, BackgroundColor = Color.White }, Picking = Picking.Ignore };
        root.Add(light);
        Roots.Show(root);
        for (var passed = 0f; passed < FadeTime; passed += Time.Delta)
        {
            // Falls in a straight line from 0.7: after 0.25 s the opacity is 0.35. The time grows
            // only after the wait, so the first frame has full strength.
            light.Style.Opacity = Strength * (1 - passed / FadeTime);
            await Frame.Next();
        }
        Roots.Hide(root);
    }
}
