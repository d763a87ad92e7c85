using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>
/// Avoids obstacles with a small step instead of coming closer to the player: upwards over cars and other low objects, or from the shoulder
/// to the middle at corners.
/// </summary>
public sealed partial class TPSCameraController
{
    /// <summary>Maximum step upwards in metres. Higher obstacles would hide the player.</summary>
    const float HighestRaise = 0.9f;

    /// <summary>
    /// Distance in metres from the point that the camera looks past down to the body of the player or vehicle, which obstacles must not
    /// hide.
    /// </summary>
    const float Body = 0.6f;

    /// <summary>Distance in metres that the camera keeps from the top of obstacles.</summary>
    const float TopGap = 0.04f;

    /// <summary>Rate at which the camera steps aside or upwards to avoid an obstacle, per second.</summary>
    const float StepSpeed = 10;

    /// <summary>Rate at which the camera returns from its step, per second.</summary>
    const float StepBackSpeed = 2;

    /// <summary>
    /// Share of the usual distance from which the camera steps aside at once. Closer to the player, that would be a jump.
    /// </summary>
    const float FarAway = 0.5f;

    /// <summary>Current step upwards in metres.</summary>
    float raised;

    /// <summary>Current share of the way from the shoulder to the middle.</summary>
    float inward;

    /// <summary>Returns the best point beside the player's head, and the remaining obstacles from there.</summary>
    (Vector3 Pivot, Outlook Outlook) Sidestep(Vector3 pivot, Vector3 arm, Vector3 toMiddle)
    {
        var outlook = Look(pivot, arm);
        if (outlook.Soon <= 0 && raised < 0.001f && inward < 0.001f)
            return (pivot, outlook);
        var (up, upSoon) = outlook.Soon > 0 ? (RaiseFor(pivot, arm), RaiseFor(pivot + WayAhead(pivot), arm)) : default;
        var middle = outlook.Soon > 0 && up + upSoon == 0 ? Look(pivot + toMiddle, arm) : outlook;
        var isFar = pulled < FarAway;
        raised = Math.Max(isFar ? up : 0, Step(raised, Math.Max(up, upSoon)));
        // Right behind the head, the middle would be the worst place.
        inward = isFar && middle.Now < outlook.Now - 0.1f ? 1
            : Step(inward, middle.Soon < outlook.Soon - 0.1f && (1 - middle.Soon) * arm.Length() > Worthwhile ? 1 : 0);
        pivot += toMiddle * inward;
        pivot.Y += raised * FreeShare(pivot, Vector3.UnitY * raised);
        return (pivot, Look(pivot, arm));
    }

    static float Step(float now, float goal) => now + (goal - now) * Smooth.Share(goal > now ? StepSpeed : StepBackSpeed, Time.Delta);

    /// <summary>Returns the necessary step upwards, or 0 if it wouldn't help.</summary>
    float RaiseFor(Vector3 pivot, Vector3 arm)
    {
        if (!IsBlocked(pivot, arm, Radius, out var hit))
            return 0;
        var raise = hit.Collider.Bounds.Max.Y + Radius + TopGap - pivot.Y - arm.Y * hit.Distance / arm.Length();
        var higher = pivot + Vector3.UnitY * raise;
        var seen = pivot - Vector3.UnitY * Body;
        return raise is > 0 and < HighestRaise && !IsBlocked(higher, arm, Radius, out _)
            && !IsBlocked(seen, higher + arm - seen, 0.05f, out _) ? raise : 0;
    }

    /// <summary>Shares of the camera's distance that obstacles take now, and in a moment.</summary>
    readonly record struct Outlook(float Now, float Soon);
}
