namespace PicturesTests;

/// <summary>The stations of the car radio.</summary>
public class RadioWheel : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        await UIManager.Open<RadioWheelPanel>();
    }
}
