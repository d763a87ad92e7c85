namespace People.Moves;

/// All movements other than plain going.
sealed partial class Choreography(Figure figure)
{
    readonly Recorder recorder = new(figure);

    internal IEnumerable<Clip> All() =>
    [
        .. Gait.All.Select(recorder.Record),
        Idle(), CrouchIdle(), Start("RunStartLeft", .5f), Start("RunStartRight", 0), Stop("RunStopLeft", .5f, Gait.Run, .62f), Stop("RunStopRight", 0, Gait.Run, .62f),
        Stop("WalkStopLeft", .5f, Gait.Walk, .54f), Stop("WalkStopRight", 0, Gait.Walk, .54f),
        Jump("JumpStand", 0), Jump("JumpMove", 1), Air("AirStand", 0), Air("AirMove", 1), Air("Fall", 2),
        Land("LandStand", 1), Land("LandMove", .45f), Roll(), Lean("LeanLeft", -1), Lean("LeanRight", 1), Tread(), Crawl(),
        GetUp("GetUpFront", 1), GetUp("GetUpBack", -1), Die(), Revive(),
        WithHand("TakeOut", .7f, "0:2 .25:-22 .45:-18 .7:-4", "0:14 .25:42 .45:66 .7:95", "0:9 .25:16 .7:6"), WithHand("Hold", 2, "0:-4 1:-2.5 2:-4", "0:95 1:94 2:95", "0:6", true),
        WithHand("Drink", 2.6f, "0:-4 .6:28 1.8:32 2.4:-4", "0:95 .6:128 1.8:132 2.4:95", "0:6 .6:-22 1.8:-22 2.4:6"),
    ];

    Clip Idle()
    {
        var (shift, turn) = (Keys.Of("0:1 2.6:1 3.4:-1 6.2:-1 7.2:1"), Keys.Of("0:1 2.7:1 3.5:-1 6.3:-1 7.2:1"));
        var look = Keys.Of("0:0 .9:0 1.5:14 2.5:14 3.2:0 4.4:0 5:-13 5.9:-13 6.6:0 7.2:0");
        return recorder.Record("Idle", 7.2f, time =>
        {
            var breath = MathF.Sin(time / 3.6f * MathF.Tau);
            var posture = recorder.Standing();
            posture.Hips += new Vector3(.04f * shift.Evaluate(time), -.008f, 0);
            posture.HipsTurn = new Vector3(0, 0, 4.5f * shift.Evaluate(time));
            posture.SpineTurn = new Vector3(1.1f * breath, 0, -7.5f * turn.Evaluate(time));
            posture.HeadTurn = new Vector3(0, look.Evaluate(time), 0);
            posture.Right.Out += 1.2f * breath;
            posture.Left.Out += 1.2f * breath;
            return posture;
        }, isLooping: true);
    }

    Clip CrouchIdle() => recorder.Record("CrouchIdle", 3.6f, time =>
    {
        var breath = MathF.Sin(time / 3.6f * MathF.Tau);
        var posture = new Posture { Hips = new Vector3(0, -.34f - .006f * breath, 0), HipsTurn = new Vector3(22, 0, 0), SpineTurn = new Vector3(16 + breath, 0, 0) };
        recorder.Stand(posture, .05f, .10f);
        foreach (var limb in new[] { posture.Right, posture.Left })
            (limb.Arm, limb.Out, limb.Elbow) = (34, 16, 62);
        return posture;
    }, isLooping: true);

    /// Out of standing into the run, in whose cycle it ends at this phase: one foot pushes off while the other makes the
    /// first step, then it lands at full speed.
    Clip Start(string name, float phase)
    {
        const float length = .6f, speedUp = .42f;
        var run = Gait.Run;
        var feet = new Footwork(run, recorder.Puppet, figure.IsWoman, Way);
        var (landed, left) = (.24f, length - (.5f - run.OnGround) * run.Cycle);
        var share = Keys.Of("0:0 .36:1 .6:1");
        return recorder.Record(name, length, time =>
        {
            var posture = Between(recorder.Standing(), run.At(phase + (time - length) / run.Cycle, recorder.Puppet, figure.IsWoman), share.Evaluate(time));
            posture.SpineTurn.X += 9 * MathF.Sin(MathF.PI * Math.Clamp(time / .5f, 0, 1));
            var (pushing, stepping) = phase == 0 ? (posture.Right, posture.Left) : (posture.Left, posture.Right);
            feet.Take(pushing, phase == 0, time, new(-1, .2f, 0), new(length, 2, Way(length) + run.Landing));
            feet.Take(stepping, phase != 0, time, new(-1, .03f, 0), new(landed, left, Way(left) + run.Leaving), new(length + run.Cycle / 2, 2, Way(length) + run.Speed * run.Cycle / 2 + run.Landing));
            return posture;
        }, way: Way);

        static float Way(float time) => time < speedUp ? 2 * time * time / speedUp : 2 * speedUp + 4 * (time - speedUp);
    }

    /// From the step that this phase begins with to standing: that foot holds against it, the other one is put to where he
    /// comes to rest, and the first is brought beside it.
    Clip Stop(string name, float phase, Gait gait, float length)
    {
        var isRun = gait.Speed > 2;
        var feet = new Footwork(gait, recorder.Puppet, figure.IsWoman, Way);
        var (share, back, rest) = (Keys.Of($"0:0 {length * .75f:0.00}:1 {length:0.00}:1"), isRun ? -10 : -3, Way(length));
        return recorder.Record(name, length, time =>
        {
            var braked = recorder.Standing();
            var brake = MathF.Sin(MathF.PI * Math.Clamp(time / length, 0, 1));
            braked.HipsTurn.X = back * brake;
            braked.Hips.Y -= .012f * gait.Speed * brake;
            braked.Right.Arm += 4 * gait.Speed * brake;
            braked.Left.Arm += 4 * gait.Speed * brake;
            var posture = Between(gait.At(phase + time * .7f / gait.Cycle, recorder.Puppet, figure.IsWoman), braked, share.Evaluate(time));
            var (first, second) = phase == 0 ? (posture.Right, posture.Left) : (posture.Left, posture.Right);
            var lifted = (gait.OnGround - .5f) * gait.Cycle;
            if (isRun)
                feet.Take(first, phase == 0, time, new(-1, .25f, gait.Landing), new(length - .04f, 2, rest));
            else
                feet.Take(first, phase == 0, time, new Footwork.Stand(-1, 2, gait.Landing));
            feet.Take(second, phase != 0, time, new(-1, lifted, gait.Speed * lifted + gait.Leaving), new(isRun ? .22f : length - .08f, 2, rest));
            return posture;
        }, way: Way);

        float Way(float time) => gait.Speed * (time - time * time / (2 * length));
    }

    Clip Jump(string name, float forward)
    {
        var (hips, tilt, back, arm, heel) = (Keys.Of("0:0 .10:-.20 .22:.03 .30:.10"), Keys.Of("0:0 .10:24 .22:2"), Keys.Of("0:0 .10:18 .22:-6"), Keys.Of("0:0 .09:-42 .22:80 .30:96"), Keys.Of(".12:0 .24:46"));
        return recorder.Record(name, .30f, time =>
        {
            var posture = new Posture { Hips = new Vector3(0, hips.Evaluate(time), 0), HipsTurn = new Vector3(tilt.Evaluate(time) + 6 * forward, 0, 0), SpineTurn = new Vector3(back.Evaluate(time), 0, 0) };
            recorder.Stand(posture, .02f, .12f * forward);
            foreach (var limb in new[] { posture.Right, posture.Left })
            {
                (limb.Arm, limb.Out, limb.Elbow, limb.FootPitch) = (arm.Evaluate(time) * (1 - .45f * forward), 14, 30, heel.Evaluate(time));
                limb.Ankle += new Vector3(0, .0014f * limb.FootPitch + MathF.Max(hips.Evaluate(time) - .02f, 0), 0);
                limb.ToesPitch = -limb.FootPitch * .6f;
            }
            return posture;
        });
    }

    /// In the air: upright, with a foot ahead, or falling.
    Clip Air(string name, int kind) => recorder.Record(name, .8f, time =>
    {
        var sway = MathF.Sin(time / .8f * MathF.Tau);
        var posture = new Posture { SpineTurn = new Vector3(kind == 1 ? 8 : 3, 0, 0), HipsTurn = new Vector3(kind == 1 ? 6 : 0, 0, 0) };
        (posture.Right.Thigh, posture.Right.Knee) = kind == 1 ? (58, 66) : (40, 58);
        (posture.Left.Thigh, posture.Left.Knee) = kind == 1 ? (-18, 42) : (8, 46);
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            (limb.Arm, limb.Out, limb.Elbow, limb.FootPitch) = kind switch { 1 => (28 - sign * 26, 24, 50, 22), 2 => (34 + 9 * sign * sway, 62, 34, 18), _ => (44, 34, 38, 20) };
            limb.Knee += 3 * sway * sign;
        }
        return posture;
    }, isLooping: true);

    Clip Land(string name, float depth)
    {
        var (hips, tilt, back, arm, side) = (Keys.Of("0:0 .13:-.28 .38:-.05 .55:0"), Keys.Of("0:0 .13:22 .5:0"), Keys.Of("0:0 .15:22 .52:0"), Keys.Of("0:0 .13:-8 .35:12 .55:0"), Keys.Of("0:0 .13:16 .55:0"));
        return recorder.RecordDifference(name, .55f, time =>
        {
            var posture = recorder.Standing();
            posture.Hips.Y += hips.Evaluate(time) * depth;
            posture.HipsTurn.X = tilt.Evaluate(time) * depth;
            posture.SpineTurn.X = back.Evaluate(time) * depth;
            foreach (var limb in new[] { posture.Right, posture.Left })
            {
                limb.Arm += arm.Evaluate(time) * depth;
                limb.Out += side.Evaluate(time) * depth;
            }
            return posture;
        });
    }

    Clip Roll()
    {
        var (turn, bend, thigh, knee, way) = (Keys.Of("0:8 .14:42 .26:105 .44:215 .60:312 .74:384 .95:360"), Keys.Of("0:10 .28:72 .6:70 .95:0"), Keys.Of("0:20 .28:104 .6:118 .80:60 .95:8"), Keys.Of("0:20 .28:96 .45:128 .78:90 .95:12"),
            Keys.Of("0:0 .14:.18 .5:1.30 .78:2.15 .95:2.35"));
        return recorder.Record("Roll", .95f, time =>
        {
            var posture = new Posture
            {
                IsOnGround = true, HipsTurn = new Vector3(turn.Evaluate(time), 0, 0), SpineTurn = new Vector3(bend.Evaluate(time), 0, 0),
                HeadFollows = 1, HeadTurn = new Vector3(bend.Evaluate(time) * .5f, 0, 0),
            };
            foreach (var limb in new[] { posture.Right, posture.Left })
                (limb.Thigh, limb.Knee, limb.Arm, limb.Out, limb.Elbow, limb.FootPitch) = (thigh.Evaluate(time), knee.Evaluate(time), 60 * bend.Evaluate(time) / 72, 12, 20 + bend.Evaluate(time), 10);
            return posture;
        }, way: way.Evaluate);
    }

    /// From lying on the face (1) or on the back (-1): the feet come under him, and he rises over them.
    Clip GetUp(string name, int side)
    {
        var (height, pitch, back) = side > 0
            ? (Keys.Of("0:-.84 .35:-.60 .8:-.46 1.35:-.012"), Keys.Of("0:88 .35:66 .8:42 1.35:0"), Keys.Of("0:-4 .35:-18 .8:26 1.35:0"))
            : (Keys.Of("0:-.84 .4:-.82 .85:-.50 1.35:-.012"), Keys.Of("0:-88 .4:-24 .85:34 1.35:0"), Keys.Of("0:0 .4:34 .85:30 1.35:0"));
        var (feet, lift, heel) = (Keys.Of("0:.88 .30:.84 .75:.10 1.0:0 1.35:0"), Keys.Of("0:0 .30:0 .52:.07 .78:0 1.35:0"), Keys.Of("0:80 .35:60 .8:16 1.1:0"));
        var (arm, elbow) = side > 0 ? (Keys.Of("0:140 .35:92 .8:60 1.35:2"), Keys.Of("0:80 .35:14 .8:30 1.35:14")) : (Keys.Of("0:10 .4:-52 .85:30 1.35:2"), Keys.Of("0:16 .4:10 .85:40 1.35:14"));
        return recorder.Record(name, 1.35f, time =>
        {
            var posture = new Posture { Hips = new Vector3(0, height.Evaluate(time), 0), HipsTurn = new Vector3(pitch.Evaluate(time), 0, 0), SpineTurn = new Vector3(back.Evaluate(time), 0, 0), HeadFollows = .5f };
            recorder.Stand(posture);
            foreach (var limb in new[] { posture.Right, posture.Left })
            {
                limb.Ankle += new Vector3(0, lift.Evaluate(time), -side * feet.Evaluate(time));
                (limb.FootPitch, limb.Arm, limb.Elbow, limb.Out) = (side * heel.Evaluate(time), arm.Evaluate(time), elbow.Evaluate(time), 16 - 7 * time / 1.35f);
            }
            return posture;
        });
    }

    /// The right hand has or gets something; all else stands still.
    Clip WithHand(string name, float length, string arm, string elbow, string side, bool isLooping = false)
    {
        var (forward, bent, outwards) = (Keys.Of(arm), Keys.Of(elbow), Keys.Of(side));
        return recorder.Record(name, length, time =>
        {
            var posture = recorder.Standing();
            (posture.Right.Arm, posture.Right.Elbow, posture.Right.Out, posture.Right.Fingers) = (forward.Evaluate(time), bent.Evaluate(time), outwards.Evaluate(time), 52);
            return posture;
        }, isLooping);
    }

    Clip Lean(string name, int side) => recorder.RecordDifference(name, .2f, _ =>
    {
        var posture = recorder.Standing();
        posture.SpineTurn = new Vector3(3, 14 * side, -15 * side);
        posture.HeadTurn = new Vector3(0, 10 * side, 0);
        return posture;
    });

    /// Upright in the water.
    Clip Tread() => recorder.Record("Tread", 1.6f, time =>
    {
        var posture = new Posture { Hips = new Vector3(0, .02f * MathF.Sin(time / 1.6f * MathF.Tau), 0), SpineTurn = new Vector3(8, 0, 0) };
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            var round = MathF.Sin((time / 1.6f + (sign > 0 ? 0 : .5f)) * MathF.Tau);
            (limb.Arm, limb.Out, limb.Elbow, limb.Thigh, limb.Knee, limb.FootPitch) = (42, 42 + 22 * round, 40 - 16 * round, 26 + 18 * round, 34 - 18 * round, 36);
        }
        return posture;
    }, isLooping: true);

    Clip Crawl() => recorder.Record("Swim", 1.7f, time =>
    {
        var round = time / 1.7f * MathF.Tau;
        // Who lies in the water lies higher than who treads it.
        var posture = new Posture { Hips = new Vector3(0, .43f, 0), HipsTurn = new Vector3(80, 0, 10 * MathF.Sin(round)), SpineTurn = new Vector3(-4, 0, 14 * MathF.Sin(round)), HeadFollows = .72f };
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            var angle = (time / 1.7f + (sign > 0 ? 0 : .5f)) % 1 * 360;
            var kick = MathF.Sin(round * 3 + (sign > 0 ? 0 : MathF.PI));
            (limb.Arm, limb.Out, limb.Elbow, limb.Thigh, limb.Knee, limb.FootPitch) = (170 - angle, 14, 20 + 50 * MathF.Max(0, MathF.Sin(angle * Angles.ToRadians + 3.4f)), 4 + 16 * kick, 16 - 12 * kick, 52);
        }
        return posture;
    }, isLooping: true, way: time => 3 * time);

    static Posture Between(Posture a, Posture b, float share)
    {
        var posture = new Posture
        {
            Hips = Vector3.Lerp(a.Hips, b.Hips, share), HipsTurn = Vector3.Lerp(a.HipsTurn, b.HipsTurn, share),
            SpineTurn = Vector3.Lerp(a.SpineTurn, b.SpineTurn, share), HeadTurn = Vector3.Lerp(a.HeadTurn, b.HeadTurn, share),
        };
        Mix(posture.Right, a.Right, b.Right);
        Mix(posture.Left, a.Left, b.Left);
        return posture;

        void Mix(Posture.Limb limb, Posture.Limb from, Posture.Limb to)
        {
            limb.Arm = float.Lerp(from.Arm, to.Arm, share);
            limb.Out = float.Lerp(from.Out, to.Out, share);
            limb.Elbow = float.Lerp(from.Elbow, to.Elbow, share);
            limb.FootPitch = float.Lerp(from.FootPitch, to.FootPitch, share);
            limb.ToesPitch = float.Lerp(from.ToesPitch, to.ToesPitch, share);
            limb.FootYaw = float.Lerp(from.FootYaw, to.FootYaw, share);
            if (from.Ankle is { } start && to.Ankle is { } end)
                limb.Ankle = Vector3.Lerp(start, end, share);
        }
    }
}
