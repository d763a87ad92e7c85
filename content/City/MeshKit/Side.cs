namespace City.MeshKit;

/// <summary>An upright wall with coordinates: u runs to the right of a viewer before it, v up, and d out towards the viewer.</summary>
readonly record struct Side(Vector3 Corner, Vector3 Right, Vector3 Out, float Width)
{
    /// <summary>Returns a wall that faces outwards, with the middle of its foot at the given place.</summary>
    internal static Side At(Vector3 middle, Vector3 outward, float width)
    {
        var right = new Vector3(-outward.Z, 0, outward.X);
        return new Side(middle - right * (width / 2), right, outward, width);
    }

    internal Vector3 this[float u, float v, float d = 0] => Corner + Right * u + Vector3.UnitY * v + Out * d;

    /// <summary>Returns a part of the wall, moved outwards by d.</summary>
    internal Side Part(float u, float v, float width, float d = 0) => new(this[u, v, d], Right, Out, width);
}
