using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The owner sits in his car. He slaps the hand that opens his door; in the end he is pulled out, and the next time pushed out.
/// </summary>
public class CarOwner : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(-6, 0.02f, -8));
        TestGround.WaitFor(NetManager.CreateInstance());
        var car = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
        var people = new Townspeople();
        var owner = people.Add(6, new Vector3(-1.7f, 0, 0.1f), 0);
        Sit();
        people.Appear();
        TestGround.AddCamera(30, new Vector3(-5.2f, 2.1f, 3.6f), new Vector3(-0.7f, 0.8f, 0));
        var moments = new List<Picture>();
        See(0.5);
        // A bullet makes him cry out, but doesn't move him from his seat.
        FlinchComp.Show(Townspeople.Of(owner), Vector3.UnitX, BodyPartType.Trunk);
        Assert.True(Mixer.IsPlaying("Voice_Pain", Townspeople.Of(owner).Object));
        Townspeople.Of(owner).FsmComp.GetState<HumanDrivingSubState>().Refuse();
        See(0.3);
        See(0.4);
        See(1.5);
        GetOut();
        for (var i = 0; i < 4; i++)
            See(i == 3 ? 1.5 : 0.3);
        // Now another player gets in on the passenger's side and pushes the owner out.
        var pusher = new Twin(4);
        Sit();
        pusher.Sit(car.Entity, seat: 1);
        See(1.5);
        GetOut();
        foreach (var seconds in new[] { 0.25, 0.4, 0.6 })
            See(seconds);
        return Sheet.Of(moments, 4);

        void Sit()
        {
            owner.Tell(update => update.PersonStatus = new PersonStatusInfo { IsDriving = true, DriveVehicleId = car.Entity });
            owner.Take(NpcState.Drive);
        }

        void GetOut()
        {
            owner.Tell(static update => update.PersonStatus = new PersonStatusInfo());
            owner.Take(NpcState.Stand);
        }

        void See(double seconds)
        {
            TestGround.Hold("", seconds, () =>
            {
                people.Tell();
                if (moments.Count < 8)
                    car.Tell(moments.Count < 4 ? owner.Entity : 0);
                else
                    car.Tell(Twin.Entity, at: 1);
            });
            moments.Add(Graphics.Read().Resized(480, 270));
        }
    }
}
