namespace City.MeshKit;

/// An upright wall to draw on: u runs to the right of who stands before it, v up, d out towards them.
readonly record struct Side(Vector3 Corner, Vector3 Right, Vector3 Out, float Width)
{
    /// Seen from the direction "outward", with its foot's middle at the given place.
    internal static Side At(Vector3 middle, Vector3 outward, float width)
    {
        var right = new Vector3(-outward.Z, 0, outward.X);
        return new Side(middle - right * (width / 2), right, outward, width);
    }

    internal Vector3 this[float u, float v, float d = 0] => Corner + Right * u + Vector3.UnitY * v + Out * d;

    /// A part of it, moved out or in.
    internal Side Part(float u, float v, float width, float d = 0) => new(this[u, v, d], Right, Out, width);
}
