using System.Numerics;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Phone;

/// The pad on which some shops show what they have.
public sealed class MuiPadTool : HandheldTool<MuiPadTool, PadMode>
{
    private protected override UIRoot Root => UIRoot.Pad;

    private protected override string Model => "UI/Prefab/Pad.prefab";

    /// <summary>At the left of the pad there is room for the good that is chosen on it.</summary>
    private protected override HeldDeviceLook Look => new(Height: 840, Room: 1.16f, new Vector3(2, -4, 0), Right: 20, Bottom: 40);

    /// With this screen. Null when it is out already or was put away meanwhile.
    public static async Task<TPanel?> TryOpenPad<TPanel>() where TPanel : UIPanel, new()
    {
        if (p_instance is not { } tool || !IsAway)
            return null;
        UIManager.RootView.SetClass("pad-out", true);
        TPanel? panel = null;
        return await tool.TakeOut(async () =>
        {
            await UIManager.Open<PadBorderPanel>();
            panel = await UIManager.Open<TPanel>();
        }) ? panel : null;
    }

    public static Task TryClosePad() => p_instance?.PutAway() ?? Task.CompletedTask;

    private protected override void OnAway() => UIManager.RootView.SetClass("pad-out", false);
}
