/*
 * Starts a radio and hands it to the panel through a static member before the panel opens, since
 * Open takes no radio itself.
 */
namespace PicturesTests;

/// <summary>The stations of the car radio.</summary>
public class RadioWheel : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        var radio = new SceneObject("Radio").Add<Veyra.Play.Activities.InteractRadio>();
        radio.Play(3);
        RadioWheelPanel.Radio = radio;
        await UIManager.Open<RadioWheelPanel>();
    }
}
