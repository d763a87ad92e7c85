/*
 * Films one person of a small street in three scenes of eight pictures each. Build sets up the
 * street, the lines and a box, and chooses who is filmed. Take then calls Play for each scene,
 * which puts that person back at a start, follows the simulation step by step and calls back
 * before each moment, so that a scene can change the person's state midway.
 */
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using Engine.Entities;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// A person who walks, one who sits down and one who flees, each in eight moments. Lines on the ground every half metre show that the feet
/// don't slide.
/// </summary>
public class StreetLife : PictureTest
{
    protected override int Tolerated => 30;

    const int Moments = 8;

    SmallStreet street = null!;
    /// <summary>
    /// Index in street.People of the person filmed, 0 or 1, so that 1 - who is the other one.
    /// </summary>
    int who;

    protected override void Build()
    {
        street = new SmallStreet(people: 2);
        // The film needs a person who flees in panic. People whose index is divisible by 3 run without showing fear.
        who = street.People[0].Index % 3 == 0 ? 1 : 0;
        // The other person stands talking far from the film, with the goal at the same spot, and
        // so stays out of the pictures.
        street.Put(1 - who, new Vector3(-90, 0, 90), new Vector3(-90, 0, 90), ActionState.Talking, default);
        for (var z = -2f; z < 16; z += 0.5f)
            TestGround.Box(new Vector3(0, 0, z), new Vector3(5, 0.004f, 0.03f), 0x9C9388);
        TestGround.Box(new Vector3(-0.48f, 0.42f, 10), new Vector3(0.42f, 0.08f, 1.6f), 0xA8744A);
        Camera.FieldOfView = 30;
    }

    protected override Picture Take()
    {
        var look = new PedestrianSkinComponent { Figure = 1, Outfit = 1, FirstColor = 9 * street.Catalogue.ColorsOfPerson };
        var pictures = new List<Picture>();
        Play(look, new Vector3(0, 0, 30), ActionState.MovingToNextTargetPoint, 4, static _ => { });
        Play(look with { Figure = 0, Outfit = 4 }, new Vector3(0, 0, 10), ActionState.Idle, 6, moment =>
        {
            if (moment != 1)
                return;
            // Of returns a reference, so the assignment changes the person's component in place.
            // Moment 0 still shows the person standing.
            street.Of<StateComponent>(who) = new StateComponent(ActionState.Sitting);
            street.Of<DestinationComponent>(who).Heading = 90;
        }, startsAt: 9.9f);
        Play(look with { Outfit = 12 }, new Vector3(0, 0, 30), ActionState.MovingToNextTargetPoint, 3, moment =>
        {
            if (moment == 2)
                street.Of<StateComponent>(who) = new StateComponent(ActionState.ScaryRunning);
        });
        return Sheet.Of(pictures, Moments);

        void Play(PedestrianSkinComponent skin, Vector3 goal, ActionState state, int framesBetween, Action<int> change, float startsAt = 0)
        {
            street.Put(who, new Vector3(0, 0, startsAt), goal, state, skin);
            // Lets the person get into the motion before the camera is aimed at the place reached
            // by then.
            for (var frame = 0; frame < 20; frame++)
                Stage.Step();
            // A walker moves on during the film, so the camera aims one metre ahead. Whoever
            // starts elsewhere, to sit down, stays in the middle.
            var middle = street.Of<LocalTransform>(who).Position.Z + (startsAt > 0 ? 0 : 1);
            LookFrom(new Vector3(5.2f, 1.25f, middle), new Vector3(0, 0.85f, middle));
            for (var moment = 0; moment < Moments; moment++)
            {
                // Comes before the steps, so the picture of a moment already shows its change at
                // work for framesBetween frames.
                change(moment);
                for (var frame = 0; frame < framesBetween; frame++)
                    Stage.Step();
                pictures.Add(Graphics.Read().Resized(640, 360).Middle(320));
            }
        }
    }
}
