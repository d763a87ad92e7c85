namespace Veyra.Stage.Streaming;

/// The numbers of things that aren't where their tile has them: it shows nothing of them, neither mesh, shadow, solid nor light.
/// Vehicles at their kerbs count up from 1, what breaks counts down from -1.
public static class TakenOut
{
    public static HashSet<int> Numbers { get; } = [];

    /// Seen at once, in this very frame. What is only added to the numbers goes within the next ones.
    public static void Take(int number)
    {
        if (Numbers.Add(number))
            StreamingSceneManager.Refresh(number);
    }

    public static void PutBack(int number)
    {
        if (Numbers.Remove(number))
            StreamingSceneManager.Refresh(number);
    }
}
