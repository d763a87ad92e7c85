using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Driving.Radio;

/// <summary>
/// Shows passengers the current radio station for some seconds, after entering and after each change. Drivers see it next to their
/// instruments.
/// </summary>
public sealed class HudRadioDisplayPanel : UIPanel<HudRadioDisplayView>
{
    const float ShowTime = 3;

    float left;

    internal static async Task Show(AudioRadio station)
    {
        if (await UIManager.Open<HudRadioDisplayPanel>() is { HasView: true } panel)
            panel.Init(station);
    }

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (left > 0 && (left -= deltaTime) <= 0)
            UIManager.Close(PanelEnum.HudRadioDisplay).Forget();
    }

    void Init(AudioRadio station)
    {
        View.channelLabelPro.value = station.name;
        MuiUtil.ShowPicture(View.channelImage, station.iconName).Forget();
        left = ShowTime;
    }
}
