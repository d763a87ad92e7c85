namespace Veyra.Stage.Streaming;

/// <summary>
/// Numbers of the objects that are temporarily removed from their tiles, with their meshes, shadows, colliders and lights. Parked vehicles
/// have positive numbers, breakable objects negative ones.
/// </summary>
public static class TakenOut
{
    public static HashSet<int> Numbers { get; } = [];

    /// <summary>
    /// Removes an object in the current frame. Numbers that are only added to <see cref="Numbers"/> take effect some frames later.
    /// </summary>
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
