/*
 * Takes three armed people through a fight, in nine pictures. Take prepares the managers, the
 * cover and the people, then gives orders and calls See after each group of them. See lets time
 * pass while the townspeople's state is passed on, and then takes a picture, so the orders and the
 * seconds between them decide what each picture shows.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Veyra.Server.World;

namespace PicturesTests;

/// <summary>
/// Armed people of the city: on guard, behind low and high cover, shooting over it and past it, shooting blindly while a third one reloads,
/// hit, and beaten.
/// </summary>
public class Guarding : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -9));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(ObjectPoolUtility.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        TestGround.Box(new(-2, 0.5f, 0), new(1.6f, 1, 0.9f), 0xA9764F);
        TestGround.Box(new(3, 1.25f, 0), new(2.4f, 2.5f, 1.2f), 0xF0573F);
        // A fixed seed keeps the random choices the same from run to run.
        Rand.SetSeed(7);
        var people = new Townspeople();
        // Low and high stand just behind their boxes, which are 1 m and 2.5 m high and end at z =
        // 0.45 and 0.6. The high one is near its box's edge at x = 1.8, where he can shoot past
        // it. The third stands in the open, and the target is on the far side.
        var low = people.Add(61, new Vector3(-2, 0, 0.95f), 180);
        var high = people.Add(62, new Vector3(2.05f, 0, 0.95f), 180);
        var open = people.Add(64, new Vector3(0.4f, 0, 1.6f), 180);
        var target = people.Add(1, new Vector3(0.5f, 0, -7), 0);
        low.Arm(Shooting.Make(10001, 5, 12));
        high.Arm(Shooting.Make(50001, 12, 30));
        open.Arm(Shooting.Make(20001, 8, 6));
        people.Appear();
        var camera = TestGround.AddCamera(34);
        var moments = new List<Picture>();
        See(0.5);
        low.TakeOver();
        low.Take(NpcState.Shelter, Behind(new(-2, 0, 0.95f), ShelterType.Low, isLeft: false));
        high.TakeOver();
        high.Take(NpcState.Shelter, Behind(new(2.05f, 0, 0.95f), ShelterType.High, isLeft: true));
        // A short wait catches the way into cover, and the next one the pose in it.
        See(0.15);
        See(1.2);
        foreach (var npc in new[] { low, high, open })
            npc.Aim(new Foe(null, target));
        See(0.8);
        foreach (var npc in new[] { low, high, open })
            Townspeople.Of(npc).GetComp<WeaponComp>()!.Gun!.Gun.Fire(3);
        // Only 0.08 s after the shots, before their effects are gone.
        See(0.08);
        // The blind ones aim at a point 1 m above the target's feet.
        foreach (var npc in new[] { low, high })
            npc.Aim(new Foe(null, target), target.Place + Vector3.UnitY, isBlind: true);
        See(1.1);
        See(0.4);
        // The two in cover stop aiming before the third is hit.
        low.Aim(null);
        high.Aim(null);
        Townspeople.Of(open).GetComp<FlinchComp>()!.Flinch(Vector3.UnitZ, BodyPartType.Trunk);
        See(0.15);
        open.Die();
        See(2);
        return Sheet.Of(moments, 3);

        void See(double seconds)
        {
            // The side changes with each picture: even ones are seen from the target's side, odd
            // ones from behind the cover.
            camera.Transform.Position = moments.Count % 2 == 0 ? new Vector3(-3.5f, 2.6f, -6.5f) : new Vector3(7.5f, 2.8f, 5.5f);
            camera.Transform.LookAt(new Vector3(0.6f, 0.9f, 0.5f));
            TestGround.Hold("", seconds, people.Tell);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
    }

    /// <summary>
    /// Directions differ by type: for high cover it points away from the box, along +Z, and for low
    /// cover towards it. This fits only boxes that lie on the -Z side of the person.
    /// </summary>
    static EnterShelterParam Behind(Vector3 place, ShelterType type, bool isLeft) => new()
    {
        ShelterPos = new() { X = place.X, Y = place.Y, Z = place.Z }, ShelterDir = new() { Z = type == ShelterType.High ? 1 : -1 },
        ShelterType = type, FaceLeft = isLeft,
    };
}
