/*
 * Compares RadioManager.Station with the last known station in each update, so nobody has to
 * report a change. A new station fills the view and sets the remaining time to 3.5 seconds, from
 * which the opacity follows.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Driving.Radio;

/// <summary>Shows the name of the radio station for some seconds after the player changes the station.</summary>
public sealed class VehicleRadioWidget : UIWidget<VehicleRadioWidgetView>
{
    const float ShowTime = 3, FadeOutTime = 0.5f;

    AudioRadio? station;
    float left;

    protected override Task OnCreate()
    {
        RootElement!.Style.Opacity = 0;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (station != RadioManager.Station)
        {
            station = RadioManager.Station;
            if (station != null)
            {
                View.radioNameLabelPro.value = station.name;
                MuiUtil.ShowPicture(View.radioImage, station.iconName).Forget();
            }
            // Switching the radio off leaves no time, so the widget vanishes in this same update.
            left = station == null ? 0 : ShowTime + FadeOutTime;
        }
        else if (left <= 0)
            return;
        left -= deltaTime;
        // The opacity stays at 1 until half a second is left; with 0.25 seconds left it is 0.5.
        RootElement!.Style.Opacity = Math.Clamp(left / FadeOutTime, 0, 1);
    }
}
