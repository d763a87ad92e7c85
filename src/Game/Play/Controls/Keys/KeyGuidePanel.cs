namespace Veyra.Play.Controls;

/// <summary>The bar at the bottom of the screen that shows the keys of the open panel.</summary>
public sealed class KeyGuidePanel : UIPanel<KeyGuideView>
{
    readonly List<KeyActionWidget> tips = [];

    public void AddTip(KeyGuide info) => Add(info).Forget();

    public void ClearTip() => MuiUtil.ClearWidgets(tips);

    protected override void OnClear() => ClearTip();

    async Task Add(KeyGuide info)
    {
        if (await UIManager.CreateWidget<KeyActionWidget>() is not { RootElement: { } root } tip)
            return;
        if (!isOpen)
        {
            tip.Clear();
            return;
        }
        tip.SetKeyInfo(info);
        View.keyActionGuideGroup.Add(root);
        tips.Add(tip);
    }
}
