namespace PicturesTests;

/// The world goes grey and far away when a mission has failed.
public class FailedMission : GamePicture
{
    protected override Task Open()
    {
        Graphics.Quality = Quality.Medium;
        MuiTool.EffectTool!.ToggleMissionFailedEffect(true);
        return Task.CompletedTask;
    }
}
