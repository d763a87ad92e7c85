namespace Veyra.Play.Start;

/// <summary>State after loading the scene. There is nothing left to do.</summary>
public sealed class LoadGame : GameState
{
    protected override Task Work()
    {
        LaunchManager.Fire("LoadGameDone");
        return Task.CompletedTask;
    }
}
