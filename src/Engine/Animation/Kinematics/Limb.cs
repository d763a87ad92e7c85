namespace Engine.Animation;

/// <summary>An arm or a leg: two bones connected by one joint, with a hand or foot at the end.</summary>
public sealed class Limb(Transform upper, Transform lower, Transform end)
{
    public Transform Upper => upper;

    public Transform Lower => lower;

    public Transform End => end;

    public float Length => Vector3.Distance(upper.Position, lower.Position) + Vector3.Distance(lower.Position, end.Position);

    /// <summary>
    /// Moves the end to a position, or as near as the limb reaches, and keeps the direction in which the joint is bent. The end keeps its
    /// rotation in world space.
    /// </summary>
    public void Reach(Vector3 place, float weight = 1)
    {
        if (weight <= 0)
            return;
        var root = upper.Position;
        var joint = lower.Position;
        var tip = end.Position;
        var turn = end.Rotation;
        var way = Vector3.Lerp(tip, place, Math.Min(weight, 1)) - root;
        var first = Vector3.Distance(root, joint);
        var second = Vector3.Distance(joint, tip);
        var length = Math.Clamp(way.Length(), Math.Abs(first - second) + 0.001f, (first + second) * 0.9995f);
        if (way.LengthSquared() < 1e-10f || first < 1e-5f || second < 1e-5f)
            return;
        way = Vector3.Normalize(way);

        var swung = Vector3.Transform(joint - root, Turns.Between(tip - root, way));
        var side = swung - way * Vector3.Dot(swung, way);
        if (side.LengthSquared() < 1e-8f)
            side = Vector3.Transform(Vector3.UnitZ, upper.Rotation) is var front ? front - way * Vector3.Dot(front, way) : side;
        var along = (first * first - second * second + length * length) / (2 * length);
        var bent = root + way * along + Vector3.Normalize(side) * MathF.Sqrt(Math.Max(first * first - along * along, 0));

        upper.Rotation = Quaternion.Normalize(Turns.Between(joint - root, bent - root) * upper.Rotation);
        lower.Rotation = Quaternion.Normalize(Turns.Between(end.Position - lower.Position, root + way * length - lower.Position)
            * lower.Rotation);
        end.Rotation = turn;
    }
}
