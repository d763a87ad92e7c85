namespace People.Moves;

/// How a body holds itself, in terms of a person who describes it. Angles in degrees, places in metres.
sealed class Posture
{
    /// Against the hips at rest.
    internal Vector3 Hips;

    /// Pitch, yaw and roll; positive pitch leans forward.
    internal Vector3 HipsTurn, SpineTurn, HeadTurn;

    /// Of the body's turning, how much the head takes along.
    internal float HeadFollows = .12f;

    /// Whatever is lowest carries him, wherever the hips are.
    internal bool IsOnGround;

    internal readonly Limb Right = new(), Left = new();

    internal sealed class Limb
    {
        /// The arm: forwards, sideways, and how far the elbow and the fingers are bent.
        internal float Arm, Out, Elbow, Fingers = 14;

        /// About the upper arm. The elbow bends forwards; at 90 it bends to the other arm, at -90 away from it.
        internal float Twist;

        /// The wrist of an arm that reaches for a place. Null leaves the arm as the angles have it.
        internal Vector3? Wrist;

        /// The leg when it hangs free.
        internal float Thigh, Knee, ThighOut;

        /// The ankle of a leg that reaches for a place. Null leaves the leg free.
        internal Vector3? Ankle;

        /// Positive points the toes down; turned back by the same angle they stay flat.
        internal float FootPitch, ToesPitch, FootYaw;
    }
}
