using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>Shows a white flash over the whole screen.</summary>
static class TeleportFlash
{
    /// <summary>Shows a short flash.</summary>
    internal static Task Show() => Show(0, 0.5f, 0.7f);

    /// <summary>Shows a slow flash that covers the start of a teleport.</summary>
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
