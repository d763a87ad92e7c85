/*
 * Turns a script into a clip. Record splits the text into lines, and Cast makes each a role, a
 * function that sets one part of a posture at a given time. For each time that the recorder asks
 * for, the roles are applied in the order of the script to a standing posture. Parts of the trunk
 * are looked up first, then those of the limbs.
 */
namespace People.Moves;

/// <summary>
/// Records a movement that is written as text. Each part of the body has its keys as time and value: "arms 0:2 .4:90; head.pitch 0:0
/// .4:12". Parts that aren't named stay as in standing. "right." and "left." before a part of a limb select one side; without them both
/// sides move.
/// </summary>
sealed class Acting(Recorder recorder)
{
    /// <summary>
    /// Hip positions are added to those of standing, while turns replace them. If a script names a
    /// part twice, the offsets add up, but for a turn the last one counts.
    /// </summary>
    static readonly Dictionary<string, Action<Posture, float>> parts = new()
    {
        ["hips.x"] = static (posture, value) => posture.Hips.X += value, ["hips.y"] = static (posture, value) => posture.Hips.Y += value,
        ["hips.z"] = static (posture, value) =>
            posture.Hips.Z += value, ["hips.pitch"] = static (posture, value) => posture.HipsTurn.X = value,
        ["hips.yaw"] = static (posture, value) =>
            posture.HipsTurn.Y = value, ["hips.roll"] = static (posture, value) => posture.HipsTurn.Z = value,
        ["back.pitch"] = static (posture, value) =>
            posture.SpineTurn.X = value, ["back.yaw"] = static (posture, value) => posture.SpineTurn.Y = value,
        ["back.roll"] = static (posture, value) =>
            posture.SpineTurn.Z = value, ["head.pitch"] = static (posture, value) => posture.HeadTurn.X = value,
        ["head.yaw"] = static (posture, value) =>
            posture.HeadTurn.Y = value, ["head.roll"] = static (posture, value) => posture.HeadTurn.Z = value,
        ["head.follows"] = static (posture, value) => posture.HeadFollows = value,
    };

    /// <summary>
    /// Values go to both sides without mirroring, so "foot.x" alone moves both feet the same way
    /// instead of apart. "thigh" clears the ankle, and adding to null gives null. A leg with a
    /// thigh key therefore ignores its foot offsets, wherever they stand in the script.
    /// </summary>
    static readonly Dictionary<string, Action<Posture.Limb, float>> limbs = new()
    {
        ["arm"] = static (limb, value) => limb.Arm = value, ["out"] = static (limb, value) => limb.Out = value,
        ["elbow"] = static (limb, value) => limb.Elbow = value, ["twist"] = static (limb, value) => limb.Twist = value,
        ["fingers"] = static (limb, value) => limb.Fingers = value,
        ["foot.x"] = static (limb, value) => limb.Ankle += new Vector3(value, 0, 0),
        ["foot.y"] = static (limb, value) => limb.Ankle += new Vector3(0, value, 0),
        ["foot.z"] = static (limb, value) => limb.Ankle += new Vector3(0, 0, value),
        ["foot.pitch"] = static (limb, value) => limb.FootPitch = value,
        ["toes"] = static (limb, value) => limb.ToesPitch = value, ["foot.yaw"] = static (limb, value) => limb.FootYaw = value,
        ["thigh"] = static (limb, value) => (limb.Ankle, limb.Thigh) = (null, value), ["knee"] = static (limb, value) => limb.Knee = value,
        ["thigh.out"] = static (limb, value) => limb.ThighOut = value,
    };

    internal Clip Record(string name, float seconds, string script, bool isLooping = false, bool liesOnGround = false, float speed = 0)
    {
        // Reads the script once and before recording, so that a mistake shows at once. A semicolon
        // at the end leaves an empty line, which Cast rejects.
        Action<Posture, float>[] roles = [.. script.Split(';', StringSplitOptions.TrimEntries).Select(Cast)];
        return recorder.Record(name, seconds, time =>
        {
            // Starts from standing for each time; offsets would otherwise pile up from one to the
            // next.
            var posture = recorder.Standing();
            posture.IsOnGround = liesOnGround;
            foreach (var role in roles)
                role(posture, time);
            return posture;
        }, isLooping, speed == 0 ? null : time => speed * time);
    }

    static Action<Posture, float> Cast(string line)
    {
        // Splits at the first space only: "left.arm 0:2 .4:90" gives the part "left.arm" and the
        // keys "0:2 .4:90". A line without keys throws.
        var (part, curve) = line.Split(' ', 2) is [var name, var keys] ? (name, Keys.Of(keys)) : throw new FormatException(line);
        if (parts.TryGetValue(part, out var take))
            return (posture, time) => take(posture, curve.Evaluate(time));
        var isRight = part.StartsWith("right.");
        var isLeft = part.StartsWith("left.");
        // The rest after the side is the key, here "arm". An unknown part throws a
        // KeyNotFoundException.
        var move = limbs[isRight ? part["right.".Length..] : isLeft ? part["left.".Length..] : part];
        return (posture, time) =>
        {
            // Each test excludes the other side, so a part without a side passes both.
            if (!isLeft)
                move(posture.Right, curve.Evaluate(time));
            if (!isRight)
                move(posture.Left, curve.Evaluate(time));
        };
    }
}
