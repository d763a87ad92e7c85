namespace Engine.Animation;

static class Turns
{
    /// <summary>Returns the shortest rotation from one direction to another, or none if one of them is zero.</summary>
    internal static Quaternion Between(Vector3 from, Vector3 to)
    {
        var length = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        if (length < 1e-10f)
            return Quaternion.Identity;
        var cosine = Vector3.Dot(from, to) / length;
        if (cosine > -0.99999f)
            return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to) / length, 1 + cosine));
        var axis = Vector3.Cross(from, MathF.Abs(from.X) < MathF.Abs(from.Y) ? Vector3.UnitX : Vector3.UnitY);
        return Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.PI);
    }

    internal static Quaternion Share(Quaternion turn, float share) => Quaternion.Slerp(Quaternion.Identity, turn, Math.Clamp(share, 0, 1));
}
