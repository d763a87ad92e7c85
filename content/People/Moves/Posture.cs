namespace People.Moves;

/// <summary>A posture of the body, in terms with which a person would describe it. Angles are in degrees, positions in metres.</summary>
sealed class Posture
{
    /// <summary>Position of the hips relative to the body at rest.</summary>
    internal Vector3 Hips;

    /// <summary>Pitch, yaw and roll; positive pitch leans forwards.</summary>
    internal Vector3 HipsTurn, SpineTurn, HeadTurn;

    /// <summary>Share of the body's rotation that the head follows.</summary>
    internal float HeadFollows = .12f;

    /// <summary>True if the lowest part of the body touches the ground, whatever the height of the hips.</summary>
    internal bool IsOnGround;

    internal readonly Limb Right = new(), Left = new();

    internal sealed class Limb
    {
        /// <summary>Angles of the arm: forwards, sideways, and the bend of elbow and fingers.</summary>
        internal float Arm, Out, Elbow, Fingers = 14;

        /// <summary>
        /// Rotation about the upper arm, or about the line to <see cref="Wrist"/> if that is set. At 0 the elbow bends forwards, at 90
        /// towards the other arm, at -90 away from it.
        /// </summary>
        internal float Twist;

        /// <summary>Bend of the hand at the wrist, towards the little finger.</summary>
        internal float Hand;

        /// <summary>Position that the wrist reaches for; null if the angles define the arm.</summary>
        internal Vector3? Wrist;

        /// <summary>Angles of a leg that hangs freely.</summary>
        internal float Thigh, Knee, ThighOut;

        /// <summary>Position that the ankle reaches for; null if the leg hangs freely.</summary>
        internal Vector3? Ankle;

        /// <summary>Positive pitch points the toes down. If the toes are turned back by the same angle, they stay flat.</summary>
        internal float FootPitch, ToesPitch, FootYaw;
    }
}
