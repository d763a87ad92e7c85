namespace Veyra.Play.Tips;

/// <summary>Tells whether a cut scene or a loading screen covers the game. Short messages then wait until it has ended.</summary>
static class Attention
{
    internal static bool IsElsewhere => CutSceneManager.IsPlaying || LoadingNewPanel.IsThere;
}
