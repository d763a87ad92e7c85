/*
 * Builds the clips of a person using a car seat from a few key postures, each with its time. All
 * takes the clips for one seat from At, or from Astride for a saddle, while Outside and LeanOut
 * each make their own Boarding with a fixed seat shape. The sequences start from Seated or
 * Standing, and With changes what differs at that moment. The recorder turns the result into a
 * clip, and Recorder.Mirror makes the one for the other side. Hips are stored as an offset from
 * the hip joint at rest, but wrists and ankles as places above the ground.
 */
namespace People.Moves;

/// <summary>
/// Makes the movements of getting into a car, sitting in it and getting out. Places are relative to the seat, on the ground below the hips;
/// the door is on the left. For seats on the right everything is mirrored.
/// </summary>
sealed partial class Boarding(Figure figure, Recorder recorder, SeatShape seat)
{
    /// <summary>Distance in metres by which the hips press the cushion down.</summary>
    const float Pressed = .02f;

    /// <summary>
    /// A quarter turn, so that the person faces the car from the left. It has to agree with the yaw
    /// of 90 in the first key of Enter, because both describe the same start.
    /// </summary>
    static readonly Quaternion atTheDoor = Angles.ToRotation(new Vector3(0, 90, 0));

    /// <summary>
    /// Postures place the ankles and not the soles, so this height is added wherever a foot should
    /// touch a floor.
    /// </summary>
    float Sole(bool isRight) => recorder.Puppet.AnkleAtRest(isRight).Y;

    /// <summary>
    /// Postures store the height of the hips relative to this joint, so an offset of 0 is the
    /// height at rest.
    /// </summary>
    float HipsHeight => figure["Hips"].Joint.Y;

    /// <summary>
    /// Height of the hip joint when seated. The distance from Torso[0] up to the joint is added to
    /// the cushion, which puts Torso[0] on the cushion, less the .02 by which it sinks in.
    /// </summary>
    float Sitting => seat.Cushion + HipsHeight - figure.Torso[0].Y - Pressed;

    /// <summary>Returns the movements of the driver, of the passenger behind, and the mirrored ones for both.</summary>
    internal IEnumerable<Clip> All()
    {
        foreach (var drives in new[] { true, false })
            foreach (var clip in seat.IsSaddle ? Astride(seat.Name, drives) : At(seat.Name, drives))
            {
                yield return clip;
                // Only the passenger's clips are mirrored; the driver's come once. The new name
                // depends on "Behind" in the old one, and without that word both clips would have
                // the same name.
                if (!drives)
                    yield return Recorder.Mirror(clip, clip.Name.Replace("Behind", "Beside"));
            }
    }

    /// <summary>
    /// Returns the movements that are the same for all seats. The person stands before the door, or beside it after getting out.
    /// </summary>
    internal static IEnumerable<Clip> Outside(Figure figure, Recorder recorder)
    {
        // The four sequences below build on Standing and Put and read nothing from the seat, so
        // another shape would give the same clips.
        var boarding = new Boarding(figure, recorder, SeatShape.All[1]);
        foreach (var (name, sequence) in new[]
            { ("OpenDoor", boarding.Open()), ("PushShut", boarding.PushShut()),
                ("TryDoor", boarding.Locked()), ("DragOut", boarding.DragOut()) })
        {
            var clip = recorder.Record(name, sequence);
            yield return clip;
            yield return Recorder.Mirror(clip, name + "Beside");
        }
    }

    /// <summary>Returns the movement of leaning out of the window, with a pistol in both hands.</summary>
    internal static Clip LeanOut(Figure figure, Recorder recorder)
    {
        // Here the shape has an effect: Leaning replaces the hips and hands of Seated but keeps
        // the height of the ankles, which comes from seat.Floor.
        var boarding = new Boarding(figure, recorder, SeatShape.All[1]);
        // The sine goes through one full wave in 2, so the last moment equals the first and the
        // loop closes without a jump.
        return recorder.Record("LeanOut", 2, time => boarding.Leaning(MathF.Sin(time * MathF.PI)), isLooping: true);
    }

    Posture Leaning(float breath) => With(Seated(drives: true), posture =>
    {
        // The belly lies on the lower edge of the window, so that only the upper body is outside.
        (posture.Hips, posture.HipsTurn) = (Hips(-.36f, .96f, -.14f), new Vector3(50, -65, 0));
        // Breath runs from -1 to 1, so the spine bends between 3 and 5 degrees.
        posture.SpineTurn = new Vector3(4 + breath, 0, 0);
        posture.HeadTurn = new Vector3(0, -8, 0);
        posture.HeadFollows = .1f;
        posture.Right.Wrist = new Vector3(-.52f, 1.17f, .85f);
        posture.Left.Wrist = new Vector3(-.56f, .86f, -.20f);
        posture.Right.Twist = -42;
        (posture.Right.Fingers, posture.Left.Fingers) = (90, 10);
        // The feet are drawn in, so that the legs are long enough.
        posture.Right.Ankle -= new Vector3(.16f, 0, .62f);
        // After both shifts the right ankle is at x -.05 instead of .11 and the left at -.27
        // instead of -.11, with z at .06 instead of .68.
        posture.Left.Ankle -= new Vector3(.16f, 0, .62f);
    });

    /// <summary>
    /// Names consist of the movement, the seat and the place, and All relies on the ending
    /// "Behind". Enter and Exit also get a path: Enter starts at seat.Entry with a quarter turn and
    /// arrives at the seat unturned, while Exit goes the other way without turning.
    /// </summary>
    IEnumerable<Clip> At(string height, bool drives)
    {
        var place = height + (drives ? "Driver" : "Behind");
        return
        [
            recorder.Record("Sit" + place, Breathing(drives), isLooping: true),
            recorder.Record("Enter" + place, Enter(drives), share => (Vector3.Lerp(seat.Entry, default, share),
                Quaternion.Normalize(Quaternion.Lerp(atTheDoor, Quaternion.Identity, share)))),
            recorder.Record("Exit" + place, Exit(drives), share => (Out(share), Quaternion.Identity), carries: true),
            recorder.Record("PullShut" + place, PullShut(drives)),
            recorder.Record("JumpOut" + place, JumpOut(drives)),
            recorder.Record("SlideOver" + place, SlideOver(drives)),
            recorder.Record("PushOut" + place, PushOut(drives)),
        ];
    }

    /// <summary>
    /// Path of getting out, for a share from 0 to 1. It stays at the seat until .18 and reaches
    /// seat.Entry at .90, with a gentle start and stop: .54 gives a way of .5 and so half of
    /// seat.Entry.
    /// </summary>
    Vector3 Out(float share)
    {
        // The limits matter because the curve below turns round after 1: a share of 1 would give
        // 1.14, and the person would slide back to about .94 of the way.
        var way = Math.Clamp((share - .18f) / .72f, 0, 1);
        return seat.Entry * (way * way * (3 - 2 * way));
    }

    /// <summary>Returns the posture of sitting, with the hands on the steering wheel or in the lap.</summary>
    Posture Seated(bool drives)
    {
        // The hips tilt back by the recline and 4 degrees more, and the spine bends 6 degrees
        // forward against it.
        var posture = new Posture
        {
            Hips = new Vector3(0, Sitting - HipsHeight, 0), HipsTurn = new Vector3(-seat.Recline - 4, 0, 0),
            SpineTurn = new Vector3(6, 0, 0),
            HeadFollows = .25f,
        };
        // The sign is 1 for the right and -1 for the left, so that one set of numbers serves both
        // sides.
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            limb.Ankle = new Vector3(sign * .11f, seat.Floor + Sole(sign > 0) + .02f, .68f);
            (limb.FootPitch, limb.FootYaw) = (-14, sign * 8);
            // The driver's hands are on opposite sides of the wheel, .015 inside its radius. The
            // passenger's are .26 apart, at a height that follows the cushion.
            limb.Wrist = drives ? seat.Wheel + new Vector3(sign * (SeatShape.WheelRadius - .015f), .05f, -.075f)
                : new Vector3(sign * .13f, seat.Cushion + .21f, .27f);
            limb.Fingers = drives ? 62 : 24;
        }
        return posture;
    }

    /// <summary>
    /// Stands on the ground at a place, facing along yaw in degrees. The offsets of feet and hands
    /// are turned before the place is added, so they stay beside the body: with a yaw of 90, feet
    /// that were .244 apart in x are .244 apart in z.
    /// </summary>
    Posture Standing(Vector3 place, float yaw)
    {
        var posture = new Posture { Hips = place + new Vector3(0, -.012f, 0), HipsTurn = new Vector3(0, yaw, 0) };
        var turn = Angles.ToRotation(new Vector3(0, yaw, 0));
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            Put(limb, place + Vector3.Transform(new Vector3(sign * .122f, 0, 0), turn), yaw + sign * 9);
            limb.Wrist = place + Vector3.Transform(new Vector3(sign * .27f, HipsHeight - .12f, .06f), turn);
        }
        return posture;
    }

    /// <summary>Places a foot with its sole at <paramref name="place"/>. Angles are in degrees.</summary>
    void Put(Posture.Limb limb, Vector3 place, float yaw, float pitch = 0)
    {
        // Pitch turns the foot but does not raise the ankle. A foot on its toes therefore needs a
        // height in its place as well, such as .10 with a pitch of 30 in Enter.
        limb.Ankle = place + new Vector3(0, recorder.Puppet.AnkleAtRest(true).Y, 0);
        (limb.FootYaw, limb.FootPitch) = (yaw, pitch);
    }

    /// <summary>
    /// Changes the posture it is given and returns the same object, so it must get one that is not
    /// used elsewhere. Seated and Standing make a new one on each call.
    /// </summary>
    static Posture With(Posture posture, Action<Posture> change)
    {
        change(posture);
        return posture;
    }

    /// <summary>Returns the hips of a posture for a height above the ground.</summary>
    Vector3 Hips(float x, float height, float z) => new(x, height - HipsHeight, z);

    Sequence Breathing(bool drives)
    {
        // One breath. The first and last postures are equal, so that the loop closes.
        const float round = 3.4f;
        return new Sequence((0, Seated(drives)), (round / 2, With(Seated(drives), posture =>
        {
            // The spine straightens by 1.6 degrees, and the head takes back 1.2 of them, so that
            // it stays nearly level.
            posture.SpineTurn.X -= 1.6f;
            posture.HeadTurn.X += 1.2f;
        })), (round, Seated(drives)));
    }

    /// <summary>
    /// Getting in: the foot next to the seat goes first, then the person ducks below the roof, sits down and pulls the other foot in.
    /// </summary>
    Sequence Enter(bool drives)
    {
        // The left foot keeps this place in the keys at .26 and .52, so that it does not slide
        // while the right foot goes into the car.
        var planted = new Vector3(-.80f, 0, -.02f);
        return new Sequence(
            (0, With(Standing(seat.Entry, 90), posture =>
            {
                // The height of 1.02 and the fingers at 50 are those with which Open ends, so that
                // the hand can stay at the door between the two movements.
                posture.Left.Wrist = new Vector3(-1.26f, 1.02f, .34f);
                posture.Left.Fingers = 50;
            })),
            (.26f, With(Standing(seat.Entry, 90), posture =>
            {
                (posture.Hips, posture.HipsTurn) = (Hips(-.92f, HipsHeight - .05f, -.16f), new Vector3(6, 52, 0));
                posture.SpineTurn = new Vector3(10, 0, 0);
                Put(posture.Left, planted, 38);
                Put(posture.Right, new Vector3(-.98f, .10f, -.34f), 50, 30);
                posture.Left.Wrist = new Vector3(-1.12f, 1.06f, .34f);
                posture.Right.Wrist = new Vector3(-.70f, 1.08f, -.26f);
            })),
            (.52f, With(Standing(seat.Entry, 90), posture =>
            {
                (posture.Hips, posture.HipsTurn) = (Hips(-.56f, HipsHeight * .5f + Sitting * .5f, -.08f), new Vector3(26, 16, -6));
                // The deepest bend of the movement, 26 degrees on top of the 26 of the hips, which
                // are halfway between standing and sitting.
                posture.SpineTurn = new Vector3(26, 0, -10);
                posture.HeadTurn = new Vector3(4, 0, 0);
                Put(posture.Left, planted, 34);
                Put(posture.Right, new Vector3(-.12f, seat.Floor + .10f, .42f), 12, -6);
                posture.Left.Wrist = new Vector3(-.92f, 1.04f, .36f);
                posture.Right.Wrist = new Vector3(-.06f, seat.Cushion + .40f, .26f);
            })),
            (.78f, With(Seated(drives), posture =>
            {
                (posture.Hips, posture.HipsTurn) = (Hips(-.10f, Sitting + .02f, 0), new Vector3(-2, -10, -3));
                posture.SpineTurn = new Vector3(14, 0, 2);
                // From this key on the postures start from Seated, so the right foot is already in
                // its final place. Only the left one is still on its way, first .12 above the
                // ground and then .17 above the floor of the car.
                Put(posture.Left, new Vector3(-.70f, .12f, .10f), 14, 18);
                posture.Left.Wrist = new Vector3(-.42f, seat.Cushion + .36f, .24f);
            })),
            (.96f, With(Seated(drives), posture =>
            {
                (posture.Hips, posture.HipsTurn) = (Hips(-.01f, Sitting, 0), new Vector3(-seat.Recline * .7f, -3, 0));
                posture.SpineTurn = new Vector3(8, 0, 0);
                Put(posture.Left, new Vector3(-.36f, seat.Floor + .17f, .48f), 4, 8);
            })),
            (1.15f, Seated(drives)));
    }

    /// <summary>Getting out: the movement ends beside the seat, facing the same way as the car.</summary>
    Sequence Exit(bool drives)
    {
        // The left foot keeps this place in the keys from .42 to .92, while the hips move over it
        // and the right foot follows.
        var planted = new Vector3(-.84f, 0, .02f);
        return new Sequence(
            (0, Seated(drives)),
            (.20f, With(Seated(drives), posture =>
            {
                posture.HipsTurn = new Vector3(-seat.Recline * .6f, -8, 0);
                Put(posture.Left, new Vector3(-.40f, seat.Floor + .18f, .46f), -4, 8);
                posture.Left.Wrist = new Vector3(-.54f, seat.Cushion + .36f, .38f);
            })),
            (.42f, With(Seated(drives), posture =>
            {
                (posture.Hips, posture.HipsTurn) = (Hips(-.14f, Sitting + .02f, .01f), new Vector3(2, -16, -4));
                posture.SpineTurn = new Vector3(18, 0, 2);
                Put(posture.Left, planted, -12);
                posture.Left.Wrist = new Vector3(-.78f, 1.0f, .40f);
                posture.Right.Wrist = new Vector3(.10f, seat.Cushion + .24f, .20f);
            })),
            (.68f, With(Standing(seat.Entry, 0), posture =>
            {
                (posture.Hips, posture.HipsTurn) = (Hips(-.60f, HipsHeight * .55f + Sitting * .45f, -.02f), new Vector3(22, -14, 4));
                // From here the postures start from Standing with a yaw of 0, which agrees with
                // the unturned path that At gives to Exit.
                posture.SpineTurn = new Vector3(22, 0, 4);
                Put(posture.Left, planted, -12);
                Put(posture.Right, new Vector3(-.16f, seat.Floor + .10f, .36f), 4, 12);
                posture.Left.Wrist = new Vector3(-1.06f, 1.04f, .38f);
                posture.Right.Wrist = new Vector3(-.30f, seat.Cushion + .36f, .10f);
            })),
            (.92f, With(Standing(seat.Entry, 0), posture =>
            {
                (posture.Hips, posture.HipsTurn) = (Hips(-.92f, HipsHeight - .05f, -.14f), new Vector3(5, -6, 0));
                posture.SpineTurn = new Vector3(5, 0, 0);
                Put(posture.Left, planted, -12);
                Put(posture.Right, new Vector3(-.74f, .12f, -.08f), 4, 24);
                posture.Left.Wrist = new Vector3(-1.24f, 1.02f, .34f);
            })),
            (1.10f, With(Standing(seat.Entry, 0), posture =>
            {
                posture.Hips = Hips(-1.08f, HipsHeight - .02f, -.28f);
                // Only now does the left foot leave its place: lifted by .08, it goes from x -.84
                // to -1.00, towards where Standing puts it.
                Put(posture.Left, planted + new Vector3(-.16f, .08f, -.12f), -10, 18);
            })),
            (1.28f, Standing(seat.Entry, 0)));
    }

    /// <summary>Jumping out of a moving car, head first.</summary>
    Sequence JumpOut(bool drives) => new(
        (0, Seated(drives)),
        (.22f, With(Seated(drives), posture =>
        {
            posture.HipsTurn = new Vector3(0, -24, 10);
            posture.SpineTurn = new Vector3(20, -18, 14);
            posture.Left.Wrist = new Vector3(-.62f, seat.Cushion + .44f, .34f);
            Put(posture.Left, new Vector3(-.46f, seat.Floor + .04f, .34f), -20, 20);
        })),
        (.76f, With(Seated(drives), posture =>
        {
            (posture.Hips, posture.HipsTurn) = (Hips(-.92f, Sitting + .02f, .08f), new Vector3(38, -40, 16));
            // The movement ends with this key, the hips .92 to the left and still at about the
            // height of sitting. It does not return to a resting posture.
            posture.SpineTurn = new Vector3(38, -10, 8);
            Put(posture.Left, new Vector3(-.80f, .06f, -.28f), -40, 44);
            Put(posture.Right, new Vector3(-.72f, seat.Floor, .52f), -20, 10);
            posture.Left.Wrist = new Vector3(-1.30f, seat.Cushion + .58f, .30f);
            posture.Right.Wrist = new Vector3(-1.00f, .60f, .52f);
        })));

    /// <summary>Moving over to the seat on the right.</summary>
    Sequence SlideOver(bool drives)
    {
        var way = new Vector3(.74f, 0, 0);
        Posture Beside() => With(Seated(false), posture =>
        {
            // Hips, wrists and ankles are separate places, so each needs the same shift; with the
            // hips alone, hands and feet would stay at the old seat. As Beside uses the
            // passenger's posture, a driver arrives with the hands in the lap.
            posture.Hips += way;
            foreach (var limb in new[] { posture.Right, posture.Left })
            {
                limb.Wrist += way;
                limb.Ankle += way;
            }
        });
        return new Sequence(
            (0, Seated(drives)),
            (.26f, With(Seated(drives), posture =>
            {
                posture.Hips += way * .25f + new Vector3(0, .07f, 0);
                posture.SpineTurn = new Vector3(24, 10, 0);
                // The right foot leads with nine tenths of the way, from x .11 to about .78, while
                // the hips have gone a quarter and are raised by .07.
                posture.Right.Ankle += way * .9f + new Vector3(0, .10f, -.06f);
                posture.Right.Wrist = new Vector3(.70f, seat.Cushion + .10f, .10f);
            })),
            (.50f, With(Beside(), posture =>
            {
                posture.Hips += way * -.2f + new Vector3(0, .07f, 0);
                posture.SpineTurn = new Vector3(22, -6, 0);
                // Counted back from the end: the hips have a fifth of the way left, but the left
                // foot, at x .22, still has more than half.
                posture.Left.Ankle += way * -.55f + new Vector3(0, .12f, -.06f);
                posture.Left.Wrist = new Vector3(.14f, seat.Cushion + .12f, .08f);
            })),
            (.74f, Beside()));
    }

    /// <summary>Pushing out the person on the right.</summary>
    Sequence PushOut(bool drives) => new(
        (0, Seated(drives)),
        (.34f, With(Seated(drives), posture =>
        {
            posture.SpineTurn = new Vector3(4, 40, 6);
            posture.Right.Wrist = new Vector3(.10f, seat.Cushion + .46f, .26f);
            posture.Left.Wrist = new Vector3(-.02f, seat.Cushion + .42f, .32f);
        })),
        (.70f, With(Seated(drives), posture =>
        {
            posture.SpineTurn = new Vector3(10, 58, -14);
            // The trunk has turned first, with the hands close to the body; now the right wrist
            // shoots from x .10 to .66.
            posture.Right.Wrist = new Vector3(.66f, seat.Cushion + .44f, .10f);
            posture.Left.Wrist = new Vector3(.58f, seat.Cushion + .40f, .26f);
            // Seated bends the fingers by 62 or 24; here they are straight, for pushing with open
            // hands.
            posture.Right.Fingers = posture.Left.Fingers = -4;
        })),
        (1.15f, Seated(drives)));

    /// <summary>Closing the door from inside; the door follows the hand.</summary>
    Sequence PullShut(bool drives) => new(
        (0, Seated(drives)),
        (.24f, With(Seated(drives), posture =>
        {
            posture.SpineTurn = new Vector3(12, -16, 16);
            posture.Left.Wrist = new Vector3(-.72f, seat.Cushion + .42f, .46f);
            posture.Left.Fingers = 50;
        })),
        (.46f, With(Seated(drives), posture =>
        {
            posture.SpineTurn = new Vector3(7, -5, 4);
            // The pull lasts from .24 to .46 and takes the wrist from x -.72 to -.44. Changing
            // these keys changes the way of the door too.
            posture.Left.Wrist = new Vector3(-.44f, seat.Cushion + .38f, .30f);
            posture.Left.Fingers = 50;
        })),
        (.72f, Seated(drives)));

    /// <summary>Opening the door, relative to the person, who faces the car. The handle is on the left.</summary>
    Sequence Open() => new(
        (0, Standing(default, 0)),
        (.20f, With(Standing(default, 0), posture =>
        {
            (posture.Hips, posture.HipsTurn) = (new Vector3(-.03f, -.04f, .12f), new Vector3(12, -8, 0));
            posture.SpineTurn = new Vector3(14, -8, 3);
            // The next key repeats this place, so the foot stands still while the hand pulls.
            Put(posture.Left, new Vector3(-.16f, 0, .22f), -14);
            posture.Left.Wrist = new Vector3(-.34f, .90f, .50f);
            posture.Left.Fingers = 40;
        })),
        (.44f, With(Standing(default, 0), posture =>
        {
            (posture.Hips, posture.HipsTurn) = (new Vector3(.01f, -.03f, .02f), new Vector3(2, -12, 0));
            posture.SpineTurn = new Vector3(4, -10, 3);
            Put(posture.Left, new Vector3(-.16f, 0, .22f), -14);
            posture.Left.Wrist = new Vector3(-.52f, .97f, .20f);
            posture.Left.Fingers = 50;
        })),
        (.66f, With(Standing(default, 0), posture =>
        {
            // The hand swings back with the door, its z going from .50 over .20 to -.11. The
            // movement ends with the grip and not with Standing, as Enter goes on from there.
            posture.Left.Wrist = new Vector3(-.69f, 1.02f, -.11f);
            posture.Left.Fingers = 50;
        })));

    /// <summary>Closing the door from outside. The door is in front of the person and turns to the right.</summary>
    Sequence PushShut() => new(
        (0, Standing(default, 0)),
        (.22f, With(Standing(default, 0), posture =>
        {
            (posture.Hips, posture.HipsTurn) = (new Vector3(0, -.04f, .10f), new Vector3(10, 6, 0));
            posture.SpineTurn = new Vector3(10, 8, 0);
            Put(posture.Right, new Vector3(.13f, 0, .20f), 10);
            posture.Right.Wrist = new Vector3(.04f, 1.02f, .56f);
            posture.Right.Fingers = -4;
        })),
        (.46f, With(Standing(default, 0), posture =>
        {
            (posture.Hips, posture.HipsTurn) = (new Vector3(.04f, -.04f, .08f), new Vector3(6, 34, 0));
            posture.SpineTurn = new Vector3(8, 22, 0);
            // Same place as in the key before, with 10 degrees more yaw, so the foot turns on the
            // spot with the hips.
            Put(posture.Right, new Vector3(.13f, 0, .20f), 20);
            posture.Right.Wrist = new Vector3(.54f, .96f, .34f);
            posture.Right.Fingers = -4;
        })),
        (.74f, Standing(default, 0)));

    /// <summary>Pulling somebody out of the car with both hands, and stepping back.</summary>
    Sequence DragOut() => new(
        (0, Standing(default, 0)),
        (.30f, With(Standing(default, 0), posture =>
        {
            (posture.Hips, posture.HipsTurn) = (new Vector3(0, -.10f, .22f), new Vector3(26, 0, 0));
            posture.SpineTurn = new Vector3(26, 0, 0);
            Put(posture.Left, new Vector3(-.14f, 0, .34f), -8);
            posture.Right.Wrist = new Vector3(.12f, .86f, .84f);
            posture.Left.Wrist = new Vector3(-.12f, .86f, .84f);
            posture.Right.Fingers = posture.Left.Fingers = 60;
        })),
        (.72f, With(Standing(default, 0), posture =>
        {
            (posture.Hips, posture.HipsTurn) = (new Vector3(0, -.12f, -.16f), new Vector3(-8, 24, 0));
            posture.SpineTurn = new Vector3(6, 18, 0);
            // The hips go back from z .22 to -.16, and this step brings a foot behind them to hold
            // the weight.
            Put(posture.Right, new Vector3(.16f, 0, -.34f), 20);
            // The wrists stay .24 apart in x, as in the key before, as if holding the same body.
            posture.Right.Wrist = new Vector3(.30f, .92f, .20f);
            posture.Left.Wrist = new Vector3(.06f, .90f, .32f);
            posture.Right.Fingers = posture.Left.Fingers = 60;
        })),
        (1.05f, Standing(default, 0)));

    /// <summary>Pulling twice at a locked door.</summary>
    Sequence Locked()
    {
        // The time is that of the key in Open where the hand is at the handle; if it changes
        // there, it must change here.
        var reaches = Open().At(.20f);
        Posture Pull() => With(Open().At(.20f), posture =>
        {
            // Open is built anew for each pull, so that this does not alter the posture in
            // reaches, which is used three times. The hips go from z .12 to .07 and the spine from
            // 14 to 5 degrees, but the wrist keeps its own place, so the hand stays at the handle.
            posture.Hips.Z -= .05f;
            posture.SpineTurn.X -= 9;
        });
        return new Sequence((0, Standing(default, 0)), (.20f, reaches), (.34f, Pull()), (.46f, reaches), (.60f, Pull()), (.72f, reaches),
            (1.05f, Standing(default, 0)));
    }
}
