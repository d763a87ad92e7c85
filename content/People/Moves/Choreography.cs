/*
 * Collects the clips of a figure and builds the basic ones: idling, starting, stopping, jumping,
 * landing, rolling, getting up, swimming and work with the right hand. All calls the builders, and
 * each gives the shared recorder a function that turns a time into a posture. Such a function
 * mostly evaluates keys or sine waves, starting from a standing posture or an empty one. Start and
 * Stop also plan the places of the feet with Footwork, and Between blends two postures for them
 * and for the poses. Movements that travel pass a way, the distance covered at each time.
 */
namespace People.Moves;

/// <summary>All movements other than plain walking and running.</summary>
sealed partial class Choreography(Figure figure)
{
    /// <summary>
    /// Shared by the builders in all parts of the class; it holds the figure for which the postures
    /// are made.
    /// </summary>
    readonly Recorder recorder = new(figure);

    /// <summary>
    /// The list is built completely when the method is called, so each call records everything
    /// again. The clip named "Swim" comes from Crawl, while the one named "Crawl" comes from Blows.
    /// Aim, RunAiming, Reload and Flee are not called here. The clips of the right hand fit
    /// together by their keys: "TakeOut" ends at -4, 95 and 6, where "Hold", "Drink", "Eat" and
    /// "RaiseFan" begin, and "RaiseFan" ends where "Fan" and "LowerFan" begin. Change such a value
    /// in all of them.
    /// </summary>
    internal IEnumerable<Clip> All() =>
    [
        .. Gait.All.Select(recorder.Record),
        Idle(), CrouchIdle(), Start("RunStartLeft", .5f), Start("RunStartRight", 0), Stop("RunStopLeft", .5f, Gait.Run, .62f),
        Stop("RunStopRight", 0, Gait.Run, .62f),
        Stop("WalkStopLeft", .5f, Gait.Walk, .54f), Stop("WalkStopRight", 0, Gait.Walk, .54f),
        Jump(), LeapOff(), Air(), LeapOn(), Fall(),
        Land("LandStand", 1), Land("LandMove", .45f), Roll(), Lean("LeanLeft", -1), Lean("LeanRight", 1), Tread(), Crawl(),
        GetUp("GetUpFront", 1), GetUp("GetUpBack", -1), GetUp("GetUpDazed", -1, behind: .42f), Die(), Revive(), .. Poses(),
        .. StageDances(), .. BeforeMirror(),
        WithHand("TakeOut", .7f, "0:2 .25:-22 .45:-18 .7:-4", "0:14 .25:42 .45:66 .7:95", "0:9 .25:16 .7:6"),
        // Reaching over the shoulder for a long gun.
        WithHand("ChangeWeapon", .7f, "0:20 .16:96 .32:150 .4:150 .56:70 .7:20", "0:60 .16:120 .32:132 .4:132 .56:90 .7:60",
            "0:9 .32:22 .4:22 .7:9",
            nod: "0:0 .32:8 .7:0"),
        WithHand("Hold", 2, "0:-4 1:-2.5 2:-4", "0:95 1:94 2:95", "0:6", true),
        WithHand("Drink", 2.6f, "0:-4 .6:68 1.8:74 2.4:-4", "0:95 .6:124 1.8:125 2.4:95", "0:6 .6:-2 1.8:-2 2.4:6",
            nod: "0:0 .6:4 1.8:-6 2.4:0", twist: "0:0 .6:34 1.8:34 2.4:0", wrist: "0:0 .6:58 1.8:48 2.4:0"),
        WithHand("Eat", 2.5f, "0:-4 .45:62 .8:50 1.1:62 1.45:50 1.75:62 2.3:-4", "0:95 .45:126 1.75:126 2.3:95",
            "0:6 .45:0 1.75:0 2.3:6", twist: "0:0 .45:34 1.75:34 2.3:0", nod: "0:0 .5:13 .8:2 1.15:13 1.45:2 1.8:13 2.2:0",
            wrist: "0:0 .45:56 1.75:56 2.3:0"),
        WithHand("ShowItem", .6f, "0:2 .6:74", "0:14 .6:22", "0:9 .6:4"),
        WithHand("RaiseFan", .45f, "0:-4 .45:24", "0:95 .45:118", "0:6 .45:-14"),
        WithHand("LowerFan", .45f, "0:24 .45:-4", "0:118 .45:95", "0:-14 .45:6"),
        WithHand("Fan", .7f, "0:24 .35:30 .7:24", "0:118 .35:98 .7:118", "0:-14 .35:-8 .7:-14", true),
        Chat(), Listen(), Laugh(), Wait(), Browse(), SitDown(), .. Blows(), .. Neighbours(), .. OnChair(), .. OnFurniture(),
        .. AtThings(), .. Fights(),
        .. SeatShape.All.SelectMany(seat => new Boarding(figure, recorder, seat).All()), .. Boarding.Outside(figure, recorder),
    ];

    Clip Idle()
    {
        // The weight rests on the right leg at 1 and on the left at -1. All three tracks end with
        // the value they begin with, as the clip loops.
        var shift = Keys.Of("0:1 2.6:1 3.4:-1 6.2:-1 7.2:1");
        // The same course as the shift, but .1 seconds later, so that the spine follows the hips
        // instead of moving with them as one piece.
        var turn = Keys.Of("0:1 2.7:1 3.5:-1 6.3:-1 7.2:1");
        var look = Keys.Of("0:0 .9:0 1.5:14 2.5:14 3.2:0 4.4:0 5:-13 5.9:-13 6.6:0 7.2:0");
        return recorder.Record("Idle", 7.2f, time =>
        {
            // Two breaths fit into the 7.2 seconds, which closes the loop.
            var breath = MathF.Sin(time / 3.6f * MathF.Tau);
            var posture = recorder.Standing();
            posture.Hips += new Vector3(.04f * shift.Evaluate(time), -.008f, 0);
            posture.HipsTurn = new Vector3(0, 0, 4.5f * shift.Evaluate(time));
            // The spine tilts against the hips, -7.5 against 4.5 degrees, so the shoulders lean
            // back over the standing leg.
            posture.SpineTurn = new Vector3(1.1f * breath, 0, -7.5f * turn.Evaluate(time));
            posture.HeadTurn = new Vector3(0, look.Evaluate(time), 0);
            posture.Right.Out += 1.2f * breath;
            posture.Left.Out += 1.2f * breath;
            return posture;
        }, isLooping: true);
    }

    Clip CrouchIdle() => recorder.Record("CrouchIdle", 3.6f, time =>
    {
        // One breath lasts as long as the clip. It lowers the hips by up to .006 while it bends
        // the spine by one degree more.
        var breath = MathF.Sin(time / 3.6f * MathF.Tau);
        var posture = new Posture { Hips = new Vector3(0, -.34f - .006f * breath, 0), HipsTurn = new Vector3(22, 0, 0),
            SpineTurn = new Vector3(16 + breath, 0, 0) };
        recorder.Stand(posture, .05f, .10f);
        foreach (var limb in new[] { posture.Right, posture.Left })
        {
            limb.Arm = 34;
            limb.Out = 16;
            limb.Elbow = 62;
        }
        return posture;
    }, isLooping: true);

    /// <summary>
    /// Starting to run from standing: one foot pushes off while the other makes the first step, which lands at full speed. The clip ends at
    /// this phase of the running cycle.
    /// </summary>
    Clip Start(string name, float phase)
    {
        const float length = .6f, speedUp = .42f;
        var run = Gait.Run;
        // Footwork gets the same Way as the clip, so that a foot on the ground can keep its place
        // while the body travels.
        var feet = new Footwork(run, recorder.Puppet, figure.IsWoman, Way);
        var landed = .24f;
        // In the running cycle the feet land half a cycle apart. The stepping foot would have
        // landed half a cycle before the end of the clip, and it leaves the ground OnGround cycles
        // after that, which gives this time.
        var left = length - (.5f - run.OnGround) * run.Cycle;
        var share = Keys.Of("0:0 .36:1 .6:1");
        return recorder.Record(name, length, time =>
        {
            // Counts the running phase back from the end, so that it is exactly the given phase at
            // .6 seconds. From .36 on the share is 1 and the posture is that of running alone.
            var posture = Between(recorder.Standing(), run.At(phase + (time - length) / run.Cycle, recorder.Puppet, figure.IsWoman),
                share.Evaluate(time));
            // An extra lean into the start, 9 degrees at .25 seconds and gone at .5.
            posture.SpineTurn.X += 9 * MathF.Sin(MathF.PI * Math.Clamp(time / .5f, 0, 1));
            var (pushing, stepping) = phase == 0 ? (posture.Right, posture.Left) : (posture.Left, posture.Right);
            // Each stand has a start, an end and a place along the way. The -1 and 2 lie outside
            // the clip: the foot already stands when it begins, or still stands when it ends. This
            // foot pushes off until .2 and lands again just as the clip ends.
            feet.Take(pushing, phase == 0, time, new(-1, .2f, 0), new(length, 2, Way(length) + run.Landing));
            // This foot leaves at .03, stands from .24 until the running cycle lifts it, and heads
            // for a landing half a cycle after the end. That last stand lies beyond the clip, but
            // it gives the foot a goal for its swing.
            feet.Take(stepping, phase != 0, time, new(-1, .03f, 0), new(landed, left, Way(left) + run.Leaving),
                new(length + run.Cycle / 2, 2, Way(length) + run.Speed * run.Cycle / 2 + run.Landing));
            return posture;
        }, way: Way);

        // The speed grows evenly to 4 within .42 seconds and then stays. Both branches give .84 at
        // that moment, so there is no jump, and the whole clip covers 1.56. The 4 has to agree
        // with run.Speed, by which the next step is placed.
        static float Way(float time) => time < speedUp ? 2 * time * time / speedUp : 2 * speedUp + 4 * (time - speedUp);
    }

    /// <summary>
    /// Stopping, from the step that begins with this phase: its foot brakes, the other one is placed where the body comes to rest, and the
    /// first is drawn up beside it.
    /// </summary>
    Clip Stop(string name, float phase, Gait gait, float length)
    {
        // Separates the two kinds of stopping: a runner leans back further and takes an additional
        // step with the first foot.
        var isRun = gait.Speed > 2;
        var feet = new Footwork(gait, recorder.Puppet, figure.IsWoman, Way);
        var share = Keys.Of($"0:0 {length * .75f:0.00}:1 {length:0.00}:1");
        var back = isRun ? -10 : -3;
        // The place where the body halts, half of what the full speed would cover: a speed of 4
        // for .62 seconds gives 1.24.
        var rest = Way(length);
        return recorder.Record(name, length, time =>
        {
            var braked = recorder.Standing();
            // Rises from 0 to 1 at the middle of the clip and falls back to 0, so the leaning,
            // sinking and spreading of the arms are gone at the end. They grow with the speed of
            // the gait.
            var brake = MathF.Sin(MathF.PI * Math.Clamp(time / length, 0, 1));
            braked.HipsTurn.X = back * brake;
            braked.Hips.Y -= .012f * gait.Speed * brake;
            braked.Right.Arm += 4 * gait.Speed * brake;
            braked.Left.Arm += 4 * gait.Speed * brake;
            // The steps run at .7 of their usual rate while the body slows down. The share reaches
            // 1 after three quarters of the clip, and then only the braked standing is left.
            var posture = Between(gait.At(phase + time * .7f / gait.Cycle, recorder.Puppet, figure.IsWoman), braked, share.Evaluate(time));
            var (first, second) = phase == 0 ? (posture.Right, posture.Left) : (posture.Left, posture.Right);
            // The second foot landed half a cycle before the clip and leaves the ground after
            // OnGround cycles. With OnGround at .6 and a cycle of 1 second that is at .1; below .5
            // the time is negative and the foot is already in the air at the start.
            var lifted = (gait.OnGround - .5f) * gait.Cycle;
            // A runner's first foot brakes until .25 and is then set down at the resting place. A
            // walker's first foot stays where it landed.
            if (isRun)
                feet.Take(first, phase == 0, time, new(-1, .25f, gait.Landing), new(length - .04f, 2, rest));
            else
                feet.Take(first, phase == 0, time, new Footwork.Stand(-1, 2, gait.Landing));
            // The second foot goes straight to the resting place. A runner sets it down at .22,
            // before the first foot is lifted; a walker only .08 before the end.
            feet.Take(second, phase != 0, time, new(-1, lifted, gait.Speed * lifted + gait.Leaving),
                new(isRun ? .22f : length - .08f, 2, rest));
            return posture;
        }, way: Way);

        // The speed falls evenly from that of the gait to 0 at the end of the clip. Beyond the
        // length the value would shrink again.
        float Way(float time) => gait.Speed * (time - time * time / (2 * length));
    }

    Clip Jump()
    {
        // Crouches to -.20 at .10 seconds, then stretches and rises. The arms swing back in the
        // crouch and forwards with the push.
        var hips = Keys.Of("0:0 .10:-.20 .22:.03 .30:.10");
        var tilt = Keys.Of("0:0 .10:24 .22:2");
        var back = Keys.Of("0:0 .10:18 .22:-6");
        var arm = Keys.Of("0:0 .09:-42 .22:80 .30:96");
        var heel = Keys.Of(".12:0 .24:46");
        return recorder.Record("JumpStand", .30f, time =>
        {
            var posture = new Posture { Hips = new Vector3(0, hips.Evaluate(time), 0), HipsTurn = new Vector3(tilt.Evaluate(time), 0, 0),
                SpineTurn = new Vector3(back.Evaluate(time), 0, 0) };
            recorder.Stand(posture, .02f);
            foreach (var limb in new[] { posture.Right, posture.Left })
            {
                limb.Arm = arm.Evaluate(time);
                limb.Out = 14;
                limb.Elbow = 30;
                // Set before the two lines that read it, for the ankle and the toes.
                limb.FootPitch = heel.Evaluate(time);
                // The ankle rises as the heel lifts, and also by what the hips rise beyond .02, so
                // that the legs are not overstretched. At the end this is about .064 for the heel
                // and .08 for the hips.
                limb.Ankle += new Vector3(0, .0014f * limb.FootPitch + MathF.Max(hips.Evaluate(time) - .02f, 0), 0);
                // Bends the toes back against the foot, so that they stay flatter on the ground
                // while the heel rises.
                limb.ToesPitch = -limb.FootPitch * .6f;
            }
            return posture;
        });
    }

    /// <summary>Jumping from standing: the knees come up, and the legs reach for the ground.</summary>
    Clip Air()
    {
        var thigh = Keys.Of("0:0 .22:52 .6:20");
        var knee = Keys.Of("0:6 .22:88 .6:26");
        var arm = Keys.Of("0:88 .22:58 .6:24");
        return recorder.Record("AirStand", .6f, time =>
        {
            var posture = new Posture { SpineTurn = new Vector3(thigh.Evaluate(time) / 4, 0, 0) };
            // The left leg follows at .7 of the right one, so the knees are not drawn up as a
            // pair: at .22 seconds the thighs are at 52 and 36.4.
            foreach (var (limb, share) in new[] { (posture.Right, 1), (posture.Left, .7f) })
            {
                limb.Thigh = thigh.Evaluate(time) * share;
                limb.Knee = knee.Evaluate(time) * share;
                limb.Arm = arm.Evaluate(time);
                // The arms spread from 14 to 34 degrees within .3 seconds and then stay there.
                limb.Out = 14 + 20 * Math.Clamp(time / .3f, 0, 1);
                limb.Elbow = 38;
                limb.FootPitch = 34 - 30 * time;
            }
            return posture;
        });
    }

    Clip Fall() => recorder.Record("Fall", .8f, time =>
    {
        // One sway fills the loop. The arms swing against each other by 9 degrees, and the knees
        // move by 3 in opposite directions.
        var sway = MathF.Sin(time / .8f * MathF.Tau);
        var posture = new Posture { SpineTurn = new Vector3(3, 0, 0) };
        (posture.Right.Thigh, posture.Right.Knee) = (40, 58 + 3 * sway);
        (posture.Left.Thigh, posture.Left.Knee) = (8, 46 - 3 * sway);
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
            (limb.Arm, limb.Out, limb.Elbow, limb.FootPitch) = (34 + 9 * sign * sway, 62, 34, 18);
        return posture;
    }, isLooping: true);

    /// <summary>
    /// The depth scales each change of standing: "LandStand" sinks by .28 at .13 seconds,
    /// "LandMove" with .45 only by .126. All keys begin and end at 0 and the clip is recorded as a
    /// difference, so it fades out over the movement that goes on.
    /// </summary>
    Clip Land(string name, float depth)
    {
        var hips = Keys.Of("0:0 .13:-.28 .38:-.05 .55:0");
        var tilt = Keys.Of("0:0 .13:22 .5:0");
        var back = Keys.Of("0:0 .15:22 .52:0");
        var arm = Keys.Of("0:0 .13:-8 .35:12 .55:0");
        var side = Keys.Of("0:0 .13:16 .55:0");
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

    /// <summary>A forward roll. It ends in a step, from which the person can run on or stop.</summary>
    Clip Roll()
    {
        // Ends at 360 and not at 0, because the keys are numbers between which the body turns; a 0
        // would roll it back. The 378 at .74 seconds leans the body forwards past upright before
        // it settles.
        var turn = Keys.Of("0:8 .14:42 .26:105 .44:215 .60:312 .74:378 .88:372 1.15:360");
        var bend = Keys.Of("0:10 .28:72 .6:70 .8:24 1.15:0");
        var thigh = Keys.Of("0:20 .28:104 .6:118 .80:52 1.15:8");
        var knee = Keys.Of("0:20 .28:96 .45:128 .8:44 1.15:12");
        // The legs are tucked together until .28 seconds. At .80 this thigh is at -8 while the
        // other is at 52, which opens the legs into the final step.
        var thighBehind = Keys.Of("0:20 .28:104 .6:112 .80:-8 .95:0 1.15:8");
        var kneeBehind = Keys.Of("0:20 .28:96 .45:128 .7:84 .80:42 .95:40 1.15:12");
        // The roll covers 2.76 in 1.15 seconds, fastest in the middle and slowing at the end.
        var way = Keys.Of("0:0 .14:.18 .5:1.30 .8:2.26 .95:2.62 1.15:2.76");
        return recorder.Record("Roll", 1.15f, time =>
        {
            var posture = new Posture
            {
                IsOnGround = true, HipsTurn = new Vector3(turn.Evaluate(time), 0, 0), SpineTurn = new Vector3(bend.Evaluate(time), 0, 0),
                HeadFollows = 1, HeadTurn = new Vector3(bend.Evaluate(time) * .5f, 0, 0),
            };
            (posture.Right.Thigh, posture.Right.Knee) = (thigh.Evaluate(time), knee.Evaluate(time));
            (posture.Left.Thigh, posture.Left.Knee) = (thighBehind.Evaluate(time), kneeBehind.Evaluate(time));
            foreach (var limb in new[] { posture.Right, posture.Left })
            {
                // The arms follow the bend of the back, whose greatest value is 72, so they reach
                // at most 60 degrees.
                limb.Arm = 60 * bend.Evaluate(time) / 72;
                limb.Out = 12;
                limb.Elbow = 20 + bend.Evaluate(time);
                limb.FootPitch = 10;
            }
            return posture;
        }, way: way.Evaluate);
    }

    /// <summary>
    /// Getting up from lying on the face (1) or on the back (-1): the feet are drawn in, and the body rises above them. A person who fell
    /// backwards lies <paramref name="behind"/> metres behind the place where they stood, and returns to it.
    /// </summary>
    Clip GetUp(string name, int side, float behind = 0)
    {
        // The whole distance is kept for .4 seconds, while the person gathers, and is made up by
        // 1.0, before the body is upright.
        var behindShare = Keys.Of("0:1 .4:1 1.0:0 1.35:0");
        // Both sets start lying at -.84 with a pitch of about a right angle, forwards or
        // backwards, and end upright at -.012, so the same final posture is reached from either
        // side.
        var (height, pitch, back) = side > 0
            ? (Keys.Of("0:-.84 .35:-.60 .8:-.46 1.35:-.012"), Keys.Of("0:88 .35:66 .8:42 1.35:0"), Keys.Of("0:-4 .35:-18 .8:26 1.35:0"))
            : (Keys.Of("0:-.84 .4:-.82 .85:-.50 1.35:-.012"), Keys.Of("0:-88 .4:-24 .85:34 1.35:0"), Keys.Of("0:0 .4:34 .85:30 1.35:0"));
        var feet = Keys.Of("0:.88 .30:.84 .75:.10 1.0:0 1.35:0");
        // The feet are lifted while they are drawn in and are down again at .78 seconds.
        var lift = Keys.Of("0:0 .30:0 .52:.07 .78:0 1.35:0");
        var heel = Keys.Of("0:80 .35:60 .8:16 1.1:0");
        var (arm, elbow) = side > 0 ? (Keys.Of("0:140 .35:92 .8:60 1.35:2"), Keys.Of("0:80 .35:14 .8:30 1.35:14"))
            : (Keys.Of("0:10 .4:-52 .85:30 1.35:2"), Keys.Of("0:16 .4:10 .85:40 1.35:14"));
        return recorder.Record(name, 1.35f, time =>
        {
            var away = -behind * behindShare.Evaluate(time);
            var posture = new Posture
                { Hips = new Vector3(0, height.Evaluate(time), away), HipsTurn = new Vector3(pitch.Evaluate(time), 0, 0),
                SpineTurn = new Vector3(back.Evaluate(time), 0, 0), HeadFollows = .5f };
            recorder.Stand(posture);
            foreach (var limb in new[] { posture.Right, posture.Left })
            {
                // The feet lie behind the hips of a person on the face and before those of one on
                // the back. For "GetUpDazed" away is -.42 at the start, which puts the feet at
                // -.42 + .88 = .46.
                limb.Ankle += new Vector3(0, lift.Evaluate(time), away - side * feet.Evaluate(time));
                limb.FootPitch = side * heel.Evaluate(time);
                limb.Arm = arm.Evaluate(time);
                limb.Elbow = elbow.Evaluate(time);
                // Narrows from 16 to 9 degrees, so the arms end at the 2, 9 and 14 with which
                // other clips here leave standing.
                limb.Out = 16 - 7 * time / 1.35f;
            }
            return posture;
        });
    }

    /// <summary>Records a movement of the right hand while the rest of the body stands still.</summary>
    Clip WithHand(string name, float length, string arm, string elbow, string side, bool isLooping = false, string nod = "0:0",
        string twist = "0:0", string wrist = "0:0")
    {
        // Each text is a list of time:degrees keys. The three optional ones default to a single
        // key of 0, which leaves that joint at 0 for the whole clip.
        var forward = Keys.Of(arm);
        var bent = Keys.Of(elbow);
        var outwards = Keys.Of(side);
        var head = Keys.Of(nod);
        var inwards = Keys.Of(twist);
        var tilted = Keys.Of(wrist);
        return recorder.Record(name, length, time =>
        {
            var posture = recorder.Standing();
            posture.Right.Arm = forward.Evaluate(time);
            posture.Right.Elbow = bent.Evaluate(time);
            posture.Right.Out = outwards.Evaluate(time);
            posture.Right.Twist = inwards.Evaluate(time);
            posture.Right.Hand = tilted.Evaluate(time);
            // The fingers stay half closed throughout, so the grip does not change between clips
            // that follow each other.
            posture.Right.Fingers = 52;
            posture.HeadTurn.X = head.Evaluate(time);
            return posture;
        }, isLooping);
    }

    /// <summary>
    /// Ignores the time: the clip is one unmoving posture, recorded as a difference. The side
    /// mirrors the turn and the tilt, while the slight bend forwards is the same for both.
    /// </summary>
    Clip Lean(string name, int side) => recorder.RecordDifference(name, .2f, _ =>
    {
        var posture = recorder.Standing();
        posture.SpineTurn = new Vector3(3, 14 * side, -15 * side);
        posture.HeadTurn = new Vector3(0, 10 * side, 0);
        return posture;
    });

    /// <summary>Treading water, upright and with the shoulders above the surface.</summary>
    Clip Tread() => recorder.Record("Tread", 1.6f, time =>
    {
        var posture = new Posture { Hips = new Vector3(0, .10f + .02f * MathF.Sin(time / 1.6f * MathF.Tau), 0),
            SpineTurn = new Vector3(8, 0, 0) };
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            // The left side runs half a round behind the right one, so one side spreads while the
            // other closes. At 1 the arm is 64 degrees out with an elbow of 24, at -1 it is 20 out
            // with an elbow of 56.
            var round = MathF.Sin((time / 1.6f + (sign > 0 ? 0 : .5f)) * MathF.Tau);
            limb.Arm = 42;
            limb.Out = 42 + 22 * round;
            limb.Elbow = 40 - 16 * round;
            limb.Thigh = 26 + 18 * round;
            limb.Knee = 34 - 18 * round;
            limb.FootPitch = 36;
        }
        return posture;
    }, isLooping: true);

    Clip Crawl() => recorder.Record("Swim", 1.7f, time =>
    {
        var round = time / 1.7f * MathF.Tau;
        // A swimming body lies higher in the water than one that treads it.
        var posture = new Posture { Hips = new Vector3(0, .43f, 0), HipsTurn = new Vector3(80, 0, 10 * MathF.Sin(round)),
            SpineTurn = new Vector3(-4, 0, 14 * MathF.Sin(round)), HeadFollows = .72f };
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            // Runs from 0 to 360 in each round, with the left arm 180 degrees behind. The arm then
            // goes from 170 to -190, which is the same direction, so the step back to 0 is not
            // seen.
            var angle = (time / 1.7f + (sign > 0 ? 0 : .5f)) % 1 * 360;
            // Three kicks for each round of the arms, with the legs in opposite phase. The whole
            // number lets the loop close.
            var kick = MathF.Sin(round * 3 + (sign > 0 ? 0 : MathF.PI));
            limb.Arm = 170 - angle;
            limb.Out = 14;
            // The elbow bends only while the angle is between about 165 and 345 degrees, when the
            // arm is brought forward again. It is bent most, to 70, near 255, and stays at 20
            // during the pull.
            limb.Elbow = 20 + 50 * MathF.Max(0, MathF.Sin(angle * Angles.ToRadians + 3.4f));
            limb.Thigh = 4 + 16 * kick;
            limb.Knee = 16 - 12 * kick;
            limb.FootPitch = 52;
        }
        return posture;
    }, isLooping: true, way: time => 3 * time);

    /// <summary>
    /// Makes a new posture and leaves both given ones as they were; share 0 gives the first, 1 the
    /// second. Angles are blended as plain numbers, not by the shorter way round. A value added to
    /// Posture has to be added here too, or it is lost in poses, starts and stops.
    /// </summary>
    static Posture Between(Posture a, Posture b, float share)
    {
        var posture = new Posture
        {
            Hips = Vector3.Lerp(a.Hips, b.Hips, share), HipsTurn = Vector3.Lerp(a.HipsTurn, b.HipsTurn, share),
            SpineTurn = Vector3.Lerp(a.SpineTurn, b.SpineTurn, share), HeadTurn = Vector3.Lerp(a.HeadTurn, b.HeadTurn, share),
            HeadFollows = float.Lerp(a.HeadFollows, b.HeadFollows, share), IsOnGround = a.IsOnGround || b.IsOnGround,
        };
        Mix(posture.Right, a.Right, b.Right);
        Mix(posture.Left, a.Left, b.Left);
        return posture;

        void Mix(Posture.Limb limb, Posture.Limb from, Posture.Limb to)
        {
            limb.Arm = float.Lerp(from.Arm, to.Arm, share);
            limb.Out = float.Lerp(from.Out, to.Out, share);
            limb.Elbow = float.Lerp(from.Elbow, to.Elbow, share);
            limb.Twist = float.Lerp(from.Twist, to.Twist, share);
            limb.Hand = float.Lerp(from.Hand, to.Hand, share);
            limb.Fingers = float.Lerp(from.Fingers, to.Fingers, share);
            limb.Thigh = float.Lerp(from.Thigh, to.Thigh, share);
            limb.Knee = float.Lerp(from.Knee, to.Knee, share);
            limb.ThighOut = float.Lerp(from.ThighOut, to.ThighOut, share);
            limb.FootPitch = float.Lerp(from.FootPitch, to.FootPitch, share);
            limb.ToesPitch = float.Lerp(from.ToesPitch, to.ToesPitch, share);
            limb.FootYaw = float.Lerp(from.FootYaw, to.FootYaw, share);
            // An ankle is optional. If either posture has none there is nothing to blend, and the
            // ankle of the new limb is left as it was created.
            if (from.Ankle is { } start && to.Ankle is { } end)
                limb.Ankle = Vector3.Lerp(start, end, share);
        }
    }
}
