using Veyra.Config;

namespace Veyra.Play.Activities;

/// <summary>A notice board in the street. Its ID determines the text.</summary>
public sealed class NoticeBoard : FSCHandler
{
    /// <summary>Height of the paper's middle above the ground, and its size, in metres.</summary>
    const float PaperHeight = 1.36f, PaperSize = 0.84f;

    /// <summary>Width of the text in the pixels of the paper.</summary>
    const int TextWidth = 480;

    BillboardTextWidget? paper;

    int Notice => 1 + (int)((Thing?.NetId ?? 0) % (ulong)Math.Max(ConfigLoader.BillboardMap.Count, 1));

    public override void OnStartSpecialInteract(PlayerController player)
    {
        player.GlobalDataComp.SetBillboardId(Notice);
        UIManager.Open<BillboardPanel>().Forget();
    }

    protected override void Start() => ShowPaper().Forget();

    protected override void OnDestroy() => paper?.Clear();

    async Task ShowPaper()
    {
        if (!UIManager.IsInit || await UIManager.CreateWidget<BillboardTextWidget>() is not { } widget)
            return;
        if (this.Alive() == null)
        {
            widget.Clear();
            return;
        }
        paper = widget;
        widget.Init(Notice, TextWidth);
        var shown = Object.Add<SceneUi>();
        await shown.Init(new Vector3(0, PaperHeight, 0.045f), new Vector3(PaperSize, PaperSize, 1), default, autoRotate: false);
        await shown.AddUI(widget);
    }
}
