namespace Veyra.Play.Start;

/// Nothing is left to load once the scene is there.
public sealed class LoadGame : GameState
{
    protected override Task Work()
    {
        LaunchManager.Fire("LoadGameDone");
        return Task.CompletedTask;
    }
}
