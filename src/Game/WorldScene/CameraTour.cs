/*
 * Moves the camera at constant speed along the closed path and turns it towards a point further
 * on. Both places come from PlaceAt, which maps a distance travelled to a point on the path.
 */
using System.Numerics;
using Engine;

namespace Veyra.WorldScene;

/// Carries its camera around a closed path through the city.
[StandIn("the player, whom the camera will follow")]
public sealed class CameraTour : Behaviour
{
    /// It turns towards where it will be so many metres on.
    const float LookAhead = 16;

    Vector3[] path = [];
    float speed = 9;
    float travelled = 0;

    protected override void Update()
    {
        travelled += speed * Time.Delta;
        Transform.Position = PlaceAt(travelled);
        Transform.LookAt(PlaceAt(travelled + LookAhead));
    }

    Vector3 PlaceAt(float distance)
    {
        // Wraps the distance to one lap: on a path of 100 m, 250 becomes 50.
        distance %= LengthOf();
        for (var i = 0; i < path.Length; i++)
        {
            // The last point joins up with the first, which closes the path.
            var (from, to) = (path[i], path[(i + 1) % path.Length]);
            var length = Vector3.Distance(from, to);
            // The minimum avoids 0 / 0 where two neighbouring points coincide.
            if (distance <= length)
                return Vector3.Lerp(from, to, distance / MathF.Max(length, 1e-3f));
            distance -= length;
        }
        // Reached when rounding leaves a rest after the last side, when all points coincide and
        // the remainder is NaN, or without a path, where the camera stays put.
        return path.Length > 0 ? path[0] : Transform.Position;
    }

    float LengthOf()
    {
        var length = 0f;
        for (var i = 0; i < path.Length; i++)
            length += Vector3.Distance(path[i], path[(i + 1) % path.Length]);
        return length;
    }
}
