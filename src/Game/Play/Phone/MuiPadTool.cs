using System.Numerics;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Phone;

/// <summary>The tablet on which some shops show their goods.</summary>
public sealed class MuiPadTool : HandheldTool<MuiPadTool, PadMode>
{
    private protected override UIRoot Root => UIRoot.Pad;

    private protected override string Model => "UI/Prefab/Pad.prefab";

    /// <summary>Position of the tablet. It leaves room on the left for the model of the selected good.</summary>
    private protected override HeldDeviceLook Look => new(Height: 840, Room: 1.16f, new Vector3(2, -4, 0), Right: 20, Bottom: 40);

    /// <summary>Takes out the tablet with a panel. Returns null if it is already in use or was put away in the meantime.</summary>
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
