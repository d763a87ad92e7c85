namespace City.Streets;

/// <summary>A place where streets meet.</summary>
sealed class Junction(int id, Vector2 place)
{
    internal int Id { get; } = id;

    internal Vector2 Place { get; } = place;

    /// <summary>The roads that meet here, counter-clockwise as seen from above.</summary>
    internal List<Arm> Arms { get; } = [];

    internal bool HasLights => Arms.Count > 2 && Arms.Exists(arm => arm.Road.IsAvenue);
}
