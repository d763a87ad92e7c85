namespace Veyra.Play.Tips;

/// Films and loading screens have the screen to themselves: what is said in passing meanwhile is read afterwards.
static class Attention
{
    internal static bool IsElsewhere => CutSceneManager.IsPlaying || LoadingNewPanel.IsThere;
}
