namespace PicturesTests;

/// <summary>The world turns grey and blurred after a failed mission.</summary>
public class FailedMission : GamePicture
{
    protected override Task Open()
    {
        Graphics.Quality = Quality.Medium;
        MuiTool.EffectTool!.ToggleMissionFailedEffect(true);
        return Task.CompletedTask;
    }
}
