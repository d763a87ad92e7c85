/*
 * Puts a station's name and icon on the radio wheel, with picking turned off because
 * RadioWheelPanel takes pointer input from its ring element.
 */
using Veyra.Config;

namespace Veyra.Play.Driving.Radio;

/// <summary>A station on the radio wheel.</summary>
public sealed class RadioChannelWidget : UIWidget<RadioChannelWidgetView>
{
    internal void Show(AudioRadio station)
    {
        View.nameLabel.text = station.name;
        MuiUtil.ShowPicture(View.channelImage, station.iconName).Forget();
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }
}
