using Engine.Physics;

namespace Veyra.World.Cameras;

/// What comes between doesn't push the view at his neck where a little step helps: up, over cars, the edge of a pool and
/// other low things, or from his shoulder to the middle, past the corner of a house.
public sealed partial class TPSCameraController
{
    /// Metres. Behind what is higher he would be hidden, and a vehicle is seen when its body is.
    const float HighestRaise = 0.9f, Body = 0.6f;

    /// What it keeps from the top of things.
    const float TopGap = 0.04f;

    /// Shares of the way in a second: to the better place, and back when the way is free again.
    const float StepSpeed = 10, StepBackSpeed = 2;

    /// Metres up.
    float raised;

    /// Of the way from the shoulder to the middle.
    float inward;

    /// Gives the place beside his head from which the way is free, and how free it is.
    (Vector3 Pivot, Outlook Outlook) Sidestep(Vector3 pivot, Vector3 arm, Vector3 toMiddle)
    {
        var outlook = Look(pivot, arm);
        if (outlook.Soon <= 0 && raised < 0.001f && inward < 0.001f)
            return (pivot, outlook);
        var (up, upSoon) = outlook.Soon > 0 ? (RaiseFor(pivot, arm), RaiseFor(pivot + WayAhead(pivot), arm)) : default;
        var middle = outlook.Soon > 0 && up + upSoon == 0 ? Look(pivot + toMiddle, arm) : outlook;
        raised = Math.Max(up, Step(raised, Math.Max(up, upSoon)));
        inward = middle.Now < outlook.Now - 0.1f ? 1 : Step(inward, middle.Soon < outlook.Soon - 0.1f ? 1 : 0);
        pivot += toMiddle * inward;
        pivot.Y += raised * FreeShare(pivot, Vector3.UnitY * raised);
        return (pivot, Look(pivot, arm));
    }

    static float Step(float now, float goal) => now + (goal - now) * Smooth.Share(goal > now ? StepSpeed : StepBackSpeed, Time.Delta);

    /// None where that wouldn't help.
    float RaiseFor(Vector3 pivot, Vector3 arm)
    {
        if (!IsBlocked(pivot, arm, Radius, out var hit))
            return 0;
        var raise = hit.Collider.Bounds.Max.Y + Radius + TopGap - pivot.Y - arm.Y * hit.Distance / arm.Length();
        var higher = pivot + Vector3.UnitY * raise;
        var seen = FilmedPlayer.Vehicle == null ? pivot : pivot - Vector3.UnitY * Body;
        return raise is > 0 and < HighestRaise && !IsBlocked(higher, arm, Radius, out _)
            && !IsBlocked(seen, higher + arm - seen, 0.05f, out _) ? raise : 0;
    }

    /// The shares of the camera's distance that things between take now, and will have taken in a moment.
    readonly record struct Outlook(float Now, float Soon);
}
