using Engine.Interface;

namespace Veyra.Play.Map;

/// The whole picture turns white.
static class TeleportFlash
{
    /// For a blink.
    internal static Task Show() => Show(0, 0.5f, 0.7f);

    /// Over whatever happens meanwhile: the player feels that he is being taken away.
    internal static Task ShowSlowly() => Show(1, 1, 1);

    static async Task Show(float riseTime, float fadeTime, float strength)
    {
        var root = new Root { Name = "Flash", Order = 10 };
        var light = new Element { Style = { FlexGrow = 1, BackgroundColor = Color.White }, Picking = Picking.Ignore };
        root.Add(light);
        Roots.Show(root);
        for (var passed = 0f; passed < riseTime + fadeTime; passed += Time.Delta)
        {
            light.Style.Opacity = strength * (passed < riseTime ? passed / riseTime : 1 - (passed - riseTime) / fadeTime);
            await Frame.Next();
        }
        Roots.Hide(root);
    }
}
