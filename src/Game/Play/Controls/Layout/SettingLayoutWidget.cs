namespace Veyra.Play.Controls;

/// <summary>The row of the settings that opens the editor for the layout of the buttons.</summary>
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
