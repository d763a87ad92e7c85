namespace People.Moves;

/// <summary>Samples postures into animation clips.</summary>
sealed class Recorder(Figure figure)
{
    readonly Puppet puppet = new(figure);

    internal Puppet Puppet => puppet;

    internal Clip Record(Gait gait) => Record(gait.Name, gait, static (_, _) => { });

    /// <summary>Records the steps of a gait, while <paramref name="change"/> moves the rest of the body by their phase.</summary>
    internal Clip Record(string name, Gait gait, Action<Posture, float> change)
    {
        const int frames = 32;
        return Record(name, frames, frames / gait.Cycle, isLooping: true, share =>
        {
            var posture = gait.At(share, puppet, figure.IsWoman);
            change(posture, share);
            return posture;
        }, [default, new Vector3(0, 0, gait.Speed * gait.Cycle)]);
    }

    /// <summary>
    /// Records the steps of a gait in another direction than the body faces, in degrees to the right. Sideways steps are shorter, because
    /// the legs would cross otherwise.
    /// </summary>
    internal Clip Strafe(string name, Gait gait, float degrees, Action<Posture, float> change)
    {
        const int frames = 32;
        var (sin, cos) = MathF.SinCos(degrees * Angles.ToRadians);
        var size = 1 - .35f * MathF.Abs(sin) - (cos < 0 ? .2f : 0);
        return Record(name, frames, frames / gait.Cycle, isLooping: true, share =>
        {
            var posture = gait.At(share, puppet, figure.IsWoman);
            foreach (var (limb, isRight) in new[] { (posture.Right, true), (posture.Left, false) })
            {
                var rest = puppet.AnkleAtRest(isRight);
                var step = limb.Ankle!.Value - rest;
                limb.Ankle = rest + new Vector3(step.X + sin * step.Z * size + (isRight ? .03f : -.03f), step.Y, cos * step.Z * size);
                if (cos < .9f)
                    (limb.FootPitch, limb.ToesPitch) = (limb.FootPitch * .35f, limb.ToesPitch * .35f);
            }
            posture.HipsTurn *= cos;
            posture.SpineTurn *= cos;
            change(posture, share);
            return posture;
        }, [default, new Vector3(sin, 0, cos) * (gait.Speed * gait.Cycle * size)]);
    }

    /// <summary>
    /// Records the postures that <paramref name="at"/> returns for a time in seconds. <paramref name="way"/> returns the distance that the
    /// body has moved by then.
    /// </summary>
    internal Clip Record(string name, float seconds, Func<float, Posture> at, bool isLooping = false, Func<float, float>? way = null)
    {
        var frames = (int)MathF.Round(seconds * 30) + (isLooping ? 0 : 1);
        Vector3[] ways = way == null ? []
            : [.. Enumerable.Range(0, frames + (isLooping ? 1 : 0)).Select(frame => new Vector3(0, 0, way(frame / 30f)))];
        return Record(name, frames, 30, isLooping, share => at(share * (isLooping ? seconds : (frames - 1) / 30f)), ways);
    }

    /// <summary>
    /// Records a sequence while the body moves to other places and turns. Either something else moves it, or the clip itself, if <paramref
    /// name="carries"/> is set.
    /// </summary>
    internal Clip Record(string name, Sequence sequence, Func<float, (Vector3 Place, Quaternion Turn)>? body = null, bool carries = false,
        bool isLooping = false)
    {
        var clip = Record(name, sequence.Length, sequence.At, isLooping);
        if (body == null)
            return clip;
        var rest = figure["Hips"].Joint;
        var ways = new Vector3[clip.FrameCount];
        for (var frame = 0; frame < clip.FrameCount; frame++)
        {
            (ways[frame], var turn) = body(frame / clip.FramesPerSecond / clip.Length);
            var back = Quaternion.Conjugate(turn);
            ref var hips = ref clip.Rotations[frame * clip.Bones.Length];
            hips = Quaternion.Normalize(back * hips);
            clip.Places[frame] = Vector3.Transform(clip.Places[frame] + rest - ways[frame], back) - rest;
        }
        return !carries ? clip : new Clip
        {
            Name = clip.Name, Bones = clip.Bones, FrameCount = clip.FrameCount, FramesPerSecond = clip.FramesPerSecond,
            Rotations = clip.Rotations, Places = clip.Places, Ways = ways,
        };
    }

    /// <summary>Returns the clip with right and left exchanged.</summary>
    internal static Clip Mirror(Clip clip, string name)
    {
        var count = clip.Bones.Length;
        int[] other = [.. clip.Bones.Select(bone => Array.IndexOf(clip.Bones,
            bone.StartsWith("Right") ? "Left" + bone[5..] : bone.StartsWith("Left") ? "Right" + bone[4..] : bone))];
        return new Clip
        {
            Name = name, Bones = clip.Bones, FrameCount = clip.FrameCount,
            FramesPerSecond = clip.FramesPerSecond, IsLooping = clip.IsLooping,
            Rotations = [.. clip.Rotations.Select((_, at) => clip.Rotations[at / count * count + other[at % count]])
                .Select(static turn => new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W))],
            Places = [.. clip.Places.Select(Across)], Ways = [.. clip.Ways.Select(Across)],
        };

        static Vector3 Across(Vector3 place) => place with { X = -place.X };
    }

    /// <summary>Records only the difference to standing still, for additive layers.</summary>
    internal Clip RecordDifference(string name, float seconds, Func<float, Posture> at)
    {
        var clip = Record(name, seconds, at);
        var standing = Standing();
        standing.Hips.Y -= puppet.Sink(standing);
        var still = puppet.Take(standing);
        var place = standing.Hips;
        for (var i = 0; i < clip.Rotations.Length; i++)
            clip.Rotations[i] = Quaternion.Normalize(Quaternion.Conjugate(still[i % still.Length]) * clip.Rotations[i]);
        for (var i = 0; i < clip.Places.Length; i++)
            clip.Places[i] -= place;
        return clip;
    }

    /// <summary>Returns the posture of standing, with both feet on the ground and the arms at the sides.</summary>
    internal Posture Standing()
    {
        var posture = new Posture { Hips = new Vector3(0, -.012f, 0) };
        Stand(posture);
        foreach (var limb in new[] { posture.Right, posture.Left })
        {
            limb.Out = 9;
            limb.Elbow = 14;
            limb.Arm = 2;
        }
        return posture;
    }

    internal void Stand(Posture posture, float apart = .03f, float step = 0)
    {
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            limb.Ankle = puppet.AnkleAtRest(sign > 0) + new Vector3(sign * apart, 0, sign * step);
            limb.FootYaw = sign * 9;
        }
    }

    Clip Record(string name, int frames, float speed, bool isLooping, Func<float, Posture> at, Vector3[] ways)
    {
        var postures = new Posture[frames];
        for (var frame = 0; frame < frames; frame++)
            postures[frame] = at(isLooping ? (float)frame / frames : (float)frame / Math.Max(frames - 1, 1));
        // The hips move down and up gently, beginning before the moment that requires it.
        var ground = puppet.Lowest(Standing());
        float[] sinks = postures[0].IsOnGround
            ? [.. postures.Select(posture => puppet.Lowest(posture) - ground)]
            : Around([.. postures.Select(puppet.Sink)], isLooping, static near => near.Max());
        sinks = Around(sinks, isLooping, static near => near.Average());
        for (var frame = 0; frame < frames; frame++)
            postures[frame].Hips.Y -= sinks[frame];
        return new Clip
        {
            Name = name, Bones = puppet.Names, FrameCount = frames, FramesPerSecond = speed, IsLooping = isLooping,
            Rotations = [.. postures.SelectMany(puppet.Take)], Places = [.. postures.Select(static posture => posture.Hips)], Ways = ways,
        };
    }

    /// <summary>Computes a value for each frame from it and the two frames on both sides.</summary>
    static float[] Around(float[] values, bool isLooping, Func<IEnumerable<float>, float> make)
    {
        var count = values.Length;
        return [.. Enumerable.Range(0, count)
            .Select(frame => make(Enumerable.Range(frame - 2, 5)
                .Select(near => values[isLooping ? (near + count) % count : Math.Clamp(near, 0, count - 1)])))];
    }
}
