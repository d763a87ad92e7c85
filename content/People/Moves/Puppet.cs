namespace People.Moves;

/// <summary>Computes the rotations of a figure's bones for a posture.</summary>
sealed class Puppet
{
    /// <summary>Angle in degrees by which a leg swings inside a coat or skirt before it moves the cloth.</summary>
    const float Slack = 12;

    /// <summary>
    /// When a leg pushes the cloth in front of it, the cloth in front of the other leg moves by this share of the same distance.
    /// </summary>
    const float Pulled = .45f;

    readonly Figure figure;
    readonly Quaternion[] turns;

    internal Puppet(Figure figure)
    {
        this.figure = figure;
        turns = new Quaternion[figure.Bones.Count];
        Names = [.. figure.Bones.Select(static bone => bone.Name)];
    }

    internal string[] Names { get; }

    internal float LegLength => figure["RightThigh"].Joint.Y - figure["RightFoot"].Joint.Y;

    /// <summary>Returns the ankle of a foot that stands flat at rest.</summary>
    internal Vector3 AnkleAtRest(bool isRight) => figure[isRight ? "RightFoot" : "LeftFoot"].Joint;

    internal float ToeWay => figure.ToeWay;

    /// <summary>Returns how far the hips have to sink so that both feet reach their positions.</summary>
    internal float Sink(Posture posture)
    {
        var hips = Angles.ToRotation(posture.HipsTurn);
        return MathF.Max(Missing(posture.Right, "Right"), Missing(posture.Left, "Left"));

        float Missing(Posture.Limb limb, string side)
        {
            if (limb.Ankle is not { } ankle)
                return 0;
            var joint = HipJoint(side, hips, posture.Hips);
            var flat = new Vector2(ankle.X - joint.X, ankle.Z - joint.Z).Length();
            var reach = LegLength * .995f;
            return MathF.Max(0, joint.Y - ankle.Y - MathF.Sqrt(MathF.Max(reach * reach - flat * flat, .01f)));
        }
    }

    /// <summary>Returns the rotation of each bone relative to its parent, in the order of the bones.</summary>
    internal Quaternion[] Take(Posture posture)
    {
        Array.Fill(turns, Quaternion.Identity);
        var hips = Angles.ToRotation(posture.HipsTurn);
        var place = posture.Hips;
        Set("Hips", hips);
        var spine = Angles.ToRotation(posture.SpineTurn / 2);
        Set("Spine", spine);
        Set("Chest", spine);
        var chest = hips * spine * spine;
        var head = Quaternion.Slerp(Quaternion.Identity, chest, posture.HeadFollows) * Angles.ToRotation(posture.HeadTurn);
        var whole = Quaternion.Conjugate(chest) * head;
        var neck = Quaternion.Slerp(Quaternion.Identity, whole, .4f);
        Set("Neck", neck);
        Set("Head", Quaternion.Conjugate(neck) * whole);

        PoseArm("Right", posture.Right, 1, chest, ShoulderJoint("Right", hips, spine, place));
        PoseArm("Left", posture.Left, -1, chest, ShoulderJoint("Left", hips, spine, place));
        PoseLeg("Right", posture.Right, hips, place);
        PoseLeg("Left", posture.Left, hips, place);
        PoseHems();
        return [.. turns];
    }

    /// <summary>Returns the height of the lowest point of a body in this posture.</summary>
    internal float Lowest(Posture posture)
    {
        Take(posture);
        var lowest = float.MaxValue;
        var bones = figure.Bones;
        var places = new Vector3[bones.Count];
        var rotations = new Quaternion[bones.Count];
        for (var i = 0; i < bones.Count; i++)
        {
            var bone = bones[i];
            var parent = bones[i].Parent;
            rotations[i] = parent < 0 ? turns[i] : rotations[parent] * turns[i];
            places[i] = parent < 0 ? bone.Joint + posture.Hips : places[parent]
                + Vector3.Transform(bone.Joint - bones[parent].Joint, rotations[parent]);
            var end = places[i] + Vector3.Transform(bone.End - bone.Joint, rotations[i]);
            lowest = MathF.Min(lowest, MathF.Min(places[i].Y, end.Y) - bone.Radius);
        }
        return lowest;
    }

    void PoseArm(string side, Posture.Limb limb, int sign, Quaternion chest, Vector3 shoulder)
    {
        var down = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -sign * (90 - Figure.ArmSlope) * Angles.ToRadians);
        var (hanging, bend) = limb.Wrist is { } wrist ? Reach(side, sign, chest, wrist - shoulder, limb.Twist)
            : (Quaternion.CreateFromAxisAngle(Vector3.UnitX, -limb.Arm * Angles.ToRadians)
                * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, sign * limb.Out * Angles.ToRadians)
                * Quaternion.CreateFromAxisAngle(Vector3.UnitY, -sign * limb.Twist * Angles.ToRadians), limb.Elbow * Angles.ToRadians);
        Set($"{side}UpperArm", hanging * down);
        var hinge = Vector3.Transform(Vector3.UnitX, Quaternion.Conjugate(down));
        Set($"{side}Forearm", Quaternion.CreateFromAxisAngle(hinge, -bend));
        Set($"{side}Hand", Quaternion.CreateFromAxisAngle(hinge, limb.Hand * Angles.ToRadians));
        Set($"{side}Fingers", Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -sign * limb.Fingers * Angles.ToRadians));
    }

    /// <summary>
    /// Returns the rotation of a hanging arm and the bend of its elbow with which the wrist reaches a place. The elbow points down and
    /// outwards, and turns about the line to the wrist by <paramref name="twist"/> degrees.
    /// </summary>
    (Quaternion Hanging, float Bend) Reach(string side, int sign, Quaternion chest, Vector3 way, float twist)
    {
        var upper = Vector3.Distance(figure[$"{side}UpperArm"].Joint, figure[$"{side}Forearm"].Joint);
        var fore = Vector3.Distance(figure[$"{side}Forearm"].Joint, figure[$"{side}Hand"].Joint);
        var length = Math.Clamp(way.Length(), MathF.Abs(upper - fore) + .05f, (upper + fore) * .998f);
        way = Vector3.Normalize(way);
        var elbowTo = Vector3.Transform(Vector3.Transform(new Vector3(sign * .6f, -1, -.5f), chest),
            Quaternion.CreateFromAxisAngle(way, sign * twist * Angles.ToRadians));
        elbowTo = Vector3.Normalize(elbowTo - way * Vector3.Dot(elbowTo, way));
        var along = (upper * upper - fore * fore + length * length) / (2 * length);
        var elbow = way * along + elbowTo * MathF.Sqrt(MathF.Max(upper * upper - along * along, 0));
        var lower = Vector3.Normalize(way * length - elbow);
        var hinge = Vector3.Normalize(Vector3.Cross(lower, elbow));
        return (Quaternion.Conjugate(chest) * Down(elbow, hinge), MathF.Acos(Math.Clamp(Vector3.Dot(lower, elbow / upper), -1, 1)));
    }

    void PoseLeg(string side, Posture.Limb limb, Quaternion hips, Vector3 place)
    {
        if (limb.Ankle is not { } ankle)
        {
            var sign = side == "Right" ? 1 : -1;
            Set($"{side}Thigh", Quaternion.CreateFromAxisAngle(Vector3.UnitX, -limb.Thigh * Angles.ToRadians)
                * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, sign * limb.ThighOut * Angles.ToRadians));
            Set($"{side}Shin", Quaternion.CreateFromAxisAngle(Vector3.UnitX, limb.Knee * Angles.ToRadians));
            Set($"{side}Foot", Angles.ToRotation(new Vector3(limb.FootPitch, limb.FootYaw, 0)));
            Set($"{side}Toes", Angles.ToRotation(new Vector3(limb.ToesPitch, 0, 0)));
            return;
        }
        var joint = HipJoint(side, hips, place);
        var thighLength = figure[$"{side}Thigh"].Joint.Y - figure[$"{side}Shin"].Joint.Y;
        var shinLength = figure[$"{side}Shin"].Joint.Y - figure[$"{side}Foot"].Joint.Y;
        var way = ankle - joint;
        var length = Math.Clamp(way.Length(), MathF.Abs(thighLength - shinLength) + .01f, (thighLength + shinLength) * .9995f);
        way = Vector3.Normalize(way);
        // The knee points between the directions of the hips and of the foot.
        var facing = Vector3.Normalize(Vector3.Transform(Vector3.UnitZ, hips) with { Y = 0 }
            + Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, limb.FootYaw, 0))));
        // The knee bends about the leg's right axis, which is defined even for a leg that points straight ahead.
        var right = Vector3.Cross(Vector3.UnitY, facing);
        var forward = Vector3.Normalize(Vector3.Cross(way, right));
        var along = (thighLength * thighLength - shinLength * shinLength + length * length) / (2 * length);
        var knee = joint + way * along + forward * MathF.Sqrt(MathF.Max(thighLength * thighLength - along * along, 0));

        var thigh = Down(knee - joint, right);
        var shin = Down(joint + way * length - knee, right);
        var foot = Angles.ToRotation(new Vector3(limb.FootPitch, limb.FootYaw, 0));
        Set($"{side}Thigh", Quaternion.Conjugate(hips) * thigh);
        Set($"{side}Shin", Quaternion.Conjugate(thigh) * shin);
        Set($"{side}Foot", Quaternion.Conjugate(shin) * foot);
        Set($"{side}Toes", Angles.ToRotation(new Vector3(limb.ToesPitch, 0, 0)));
    }

    /// <summary>
    /// Moves the bones of hanging cloth. Each leg pushes the cloth on the side to which it swings; while sitting, all of it lies on the
    /// thighs.
    /// </summary>
    void PoseHems()
    {
        var (right, left) = (Swing("Right"), Swing("Left"));
        var seated = MathF.Min(right.X, left.X) is var least && least < 30 ? 0 : least * MathF.Min((least - 30) / 30, 1);
        foreach (var (side, own, other) in new[] { ("Right", right, left), ("Left", left, right) })
        {
            var ahead = MathF.Max(MathF.Max(own.X - Slack, (other.X - Slack) * Pulled), 0);
            var back = MathF.Min(MathF.Min(own.X + Slack, (other.X + Slack) * Pulled), 0);
            Hang($"{side}HemFront", ahead, own.Y);
            Hang($"{side}HemBack", back + seated, own.Y);
        }

        void Hang(string bone, float ahead, float aside) =>
            Set(bone, Quaternion.CreateFromAxisAngle(Vector3.UnitX, -ahead * Angles.ToRadians)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, aside * Angles.ToRadians));
    }

    /// <summary>Returns the angles in degrees by which a thigh points ahead of the hips, and to the right.</summary>
    Vector2 Swing(string side)
    {
        var way = Vector3.Transform(-Vector3.UnitY, turns[Array.IndexOf(Names, $"{side}Thigh")]);
        return new Vector2(MathF.Atan2(way.Z, -way.Y), MathF.Asin(Math.Clamp(way.X, -1, 1))) * Angles.ToDegrees;
    }

    Vector3 ShoulderJoint(string side, Quaternion hips, Quaternion spine, Vector3 place)
    {
        var (middle, back, chest) = (figure["Hips"].Joint, figure["Spine"].Joint, figure["Chest"].Joint);
        return middle + place + Vector3.Transform(back - middle
            + Vector3.Transform(chest - back + Vector3.Transform(figure[$"{side}UpperArm"].Joint - chest, spine), spine), hips);
    }

    Vector3 HipJoint(string side, Quaternion hips, Vector3 place)
    {
        var middle = figure["Hips"].Joint;
        return middle + place + Vector3.Transform(figure[$"{side}Thigh"].Joint - middle, hips);
    }

    /// <summary>
    /// Returns the rotation of a bone that points down at rest, so that it points in a direction and keeps its right axis.
    /// </summary>
    static Quaternion Down(Vector3 direction, Vector3 right)
    {
        var up = -Vector3.Normalize(direction);
        right = Vector3.Normalize(right - up * Vector3.Dot(right, up));
        var front = Vector3.Cross(right, up);
        return Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, front.X, front.Y, front.Z, 0, 0, 0, 0, 1));
    }

    void Set(string bone, Quaternion turn) => turns[Array.IndexOf(Names, bone)] = Quaternion.Normalize(turn);
}
