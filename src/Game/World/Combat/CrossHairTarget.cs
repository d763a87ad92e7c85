namespace Veyra.World.Combat;

/// <summary>Finds the point and target under the crosshair. Updated each frame after the camera has moved.</summary>
public static class CrossHairTarget
{
    /// <summary>Distance in metres up to which targets are found.</summary>
    const float Reach = 120;

    /// <summary>Radius in metres around the crosshair within which a target slows down the camera.</summary>
    const float Beside = 0.45f;

    public static Vector3 AimPoint { get; private set; }

    /// <summary>Position and direction of the view, starting beside the shooter. The player's bullets follow this line.</summary>
    public static (Vector3 From, Vector3 Ahead) Sight { get; private set; }

    /// <summary>Bone or surface under the crosshair; null if none.</summary>
    public static Transform? HitObject { get; private set; }

    /// <summary>Character under the crosshair; null if none, or if it is a pedestrian, whom the server doesn't know.</summary>
    public static Controller? Target { get; private set; }

    /// <summary>True if the crosshair is on a target that can be hurt, including pedestrians and drivers.</summary>
    public static bool IsOverEnemy { get; private set; }

    /// <summary>True if the crosshair is on a target that can be hurt, or close beside one.</summary>
    public static bool IsNearEnemy => IsOverEnemy || PlayerManager.Controller.Alive() is { } player
        && LineOfFire.Find(Sight.From, Sight.From + Sight.Ahead * Reach, player, out var met, Beside)
        && met.Body is { } body && Hostility.MayHurt(body);

    /// <summary>Vertical field of view in degrees.</summary>
    public static float FieldOfView { get; private set; } = 50;

    internal static void Refresh(PlayerController player)
    {
        if (CameraManager.CameraKit?.RigBrain.Alive() is not { } brain)
            return;
        FieldOfView = brain.Output.FieldOfView;
        var (eye, ahead) = (brain.Transform.Position, brain.Transform.Forward);
        // Objects between the camera and the player can't be targets, so the search starts beside the player.
        var from = eye + ahead * Math.Max(Vector3.Dot(player.Transform.Position + Vector3.UnitY * 1.4f - eye, ahead) + 0.3f, 0.1f);
        Sight = (from, ahead);
        var hits = LineOfFire.Find(from, from + ahead * Reach, player, out var met, 0.03f);
        AimPoint = hits ? met.Place : from + ahead * Reach;
        Target = hits ? met.Body : null;
        HitObject = hits ? met.Bone ?? met.Surface?.Collider.Transform : null;
        var enemy = met.Body ?? met.Surface?.Collider.Object.GetInParents<Vehicle>()?.Driver;
        IsOverEnemy = hits && (enemy != null ? Hostility.MayHurt(enemy) : !met.Streets.IsNone);
    }
}
