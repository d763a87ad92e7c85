namespace Veyra.World.Combat;

/// What the middle of the screen points at, found anew in each frame once the camera stands.
public static class CrossHairTarget
{
    /// Metres up to which the shooter himself, or what is beside him, is passed over.
    const float Reach = 120;

    /// Metres beside somebody at which the view slows down for him.
    const float Beside = 0.45f;

    public static Vector3 AimPoint { get; private set; }

    /// Where the view has passed the shooter, and its direction: so his bullets fly, whatever moves before the wall that he looks at.
    public static (Vector3 From, Vector3 Ahead) Sight { get; private set; }

    /// The bone or surface under the crosshair.
    public static Transform? HitObject { get; private set; }

    /// Whom it is on, if the server knows him.
    public static Controller? Target { get; private set; }

    /// Somebody who can be hurt, also one of the streets, or who drives.
    public static bool IsOverEnemy { get; private set; }

    /// On somebody who can be hurt, or a hand's breadth beside him.
    public static bool IsNearEnemy => IsOverEnemy || PlayerManager.Controller.Alive() is { } player
        && LineOfFire.Find(Sight.From, Sight.From + Sight.Ahead * Reach, player, out var met, Beside) && met.Body is { } body && Hostility.MayHurt(body);

    /// Degrees from the lower to the upper edge of the picture.
    public static float FieldOfView { get; private set; } = 50;

    internal static void Refresh(PlayerController player)
    {
        if (CameraManager.CameraKit?.RigBrain.Alive() is not { } brain)
            return;
        FieldOfView = brain.Output.FieldOfView;
        var (eye, ahead) = (brain.Transform.Position, brain.Transform.Forward);
        // What stands between the camera and him isn't aimed at.
        var from = eye + ahead * Math.Max(Vector3.Dot(player.Transform.Position + Vector3.UnitY * 1.4f - eye, ahead) + 0.3f, 0.1f);
        Sight = (from, ahead);
        var hits = LineOfFire.Find(from, from + ahead * Reach, player, out var met, 0.03f);
        AimPoint = hits ? met.Place : from + ahead * Reach;
        Target = hits ? met.Body : null;
        HitObject = hits ? met.Bone ?? met.Surface?.Collider.Transform : null;
        var enemy = met.Body ?? met.Surface?.Collider.Object.GetInParents<Vehicle>()?.SeatComp.Driver;
        IsOverEnemy = hits && (enemy != null ? Hostility.MayHurt(enemy) : !met.Streets.IsNone);
    }
}
