namespace CitySim.Core;

/// <summary>A vehicle's movement between two reports of the client that moves it.</summary>
/// <param name="From">Position in the earlier report.</param>
/// <param name="To">Position in the later report.</param>
/// <param name="Turn">Rotation in the later report.</param>
/// <param name="Velocity">Velocity over the ground in the later report, in metres per second.</param>
/// <param name="Fastest">The higher velocity of the two reports.</param>
/// <param name="At">Time of the later report in seconds.</param>
readonly record struct ReportedWay(Vector3 From, Vector3 To, Quaternion Turn, Vector3 Velocity, Vector3 Fastest, double At)
{
    /// <summary>Distance in metres above which the vehicle was teleported and has met nothing on the way.</summary>
    const float Jump = 20;

    internal static ReportedWay After(ReportedWay? last, Vector3 place, Quaternion turn, Vector3 velocity, double at)
    {
        velocity.Y = 0;
        return last is { } before && Vector3.Distance(before.To, place) < Jump
            ? new(before.To, place, turn, velocity, before.Velocity.Length() > velocity.Length() ? before.Velocity : velocity, at)
            : new(place, place, turn, velocity, velocity, at);
    }
}
