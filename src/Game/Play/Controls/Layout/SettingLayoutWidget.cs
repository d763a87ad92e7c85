namespace Veyra.Play.Controls;

/// <summary>Entry in the settings that opens the layout editor for the touch screen's buttons.</summary>
public sealed class SettingLayoutWidget : UIWidget<SettingLayoutWidgetView>
{
    protected override Task OnCreate()
    {
        View.descriptionLabel.text = "#可自定义换弹、蹲下、翻滚、跳跃、举枪、轮盘、开火等按钮设置。";
        View.customizeButton.onClick = static () =>
        {
            UIManager.Close(PanelEnum.Settings).Forget();
            UIManager.Open<AdjustControlPanel>().Forget();
        };
        return Task.CompletedTask;
    }
}
