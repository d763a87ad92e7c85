/*
 * Poses four armed people around a low box and photographs them from the side just after one of
 * them has fired. The managers are ready before the people are added, and each gets a gun before
 * they all appear. Only then are they told to shelter or aim; the one who gets no further order
 * shows the gun at rest.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Veyra.Server.World;

namespace PicturesTests;

/// Those who are paid to stand in the way: with a rifle at rest, behind a low wall, aiming and firing over it, and with a pistol.
public class Guards : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -16));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(Task.WhenAll(ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        TestGround.Box(new Vector3(0, 0.5f, 2.9f), new Vector3(2.6f, 1, 0.3f), 0xB9674E);
        var people = new Townspeople();
        var target = people.Add(1, new Vector3(0, 0, 12), 180);
        var resting = people.Add(61, new Vector3(-2.4f, 0, 2.2f), 20);
        var ducking = people.Add(62, new Vector3(-0.7f, 0, 2.35f), 0);
        var firing = people.Add(63, new Vector3(0.7f, 0, 2.35f), 0);
        var aiming = people.Add(64, new Vector3(2.4f, 0, 2), -10);
        foreach (var (npc, gun) in new[] { (resting, 20001), (ducking, 50001), (firing, 20001), (aiming, 10001) })
            npc.Arm(Shooting.Make(gun, 5, 30));
        people.Appear();
        // He shelters where he already stands and faces +Z, towards the target at z = 12. The box
        // begins at z = 2.75, 0.4 in front of him.
        ducking.Take(NpcState.Shelter, new EnterShelterParam
            { ShelterPos = ducking.Place.ToNetVec3(), ShelterDir = Vector3.UnitZ.ToNetVec3(), ShelterType = ShelterType.Low });
        firing.Aim(new Foe(null, target));
        aiming.Aim(new Foe(null, target));
        var side = new Engine.SceneObject("side") { Tag = "MainCamera" }.Add<Camera>();
        side.FieldOfView = 34;
        side.Transform.Position = new Vector3(4.6f, 2.1f, 7.6f);
        side.Transform.LookAt(new Vector3(0, 0.9f, 2.2f));
        // The poses get 1.2 seconds before the shot is sent, and only 0.05 seconds follow it, so
        // the picture catches the moment of firing.
        TestGround.Hold("", 1.2, people.Tell);
        EventManager.SendEvent(SceneEvents.Shot, new ShotData { ShooterEntity = firing.Entity, BulletNum = 1 });
        TestGround.Hold("", 0.05, people.Tell);
        return Graphics.Read();
    }
}
