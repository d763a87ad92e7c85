using Engine.Assets;
using Engine;
using Engine.Drawing;
using Engine.Input;
using Engine.Sound;
using Engine.Sound.Mixing;
using Veyra.Play.Missions;
using Veyra.Protocol;

namespace FlowTests;

public class YardTests
{
    /// <summary>The first four are slots of the weapon wheel, the others are rows of the table Item.</summary>
    const int Pistols = 1, BareHands = 5, LongRifles = 6, Throws = 7, LongRifle = 2005, Silencer = 2202, Banger = 2302;

    static PlayerController Player => PlayerManager.Controller!;

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    static double HealthOf(AliveData somebody) => somebody.GASData!
        .Attributes[Veyra.Config.ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT].CurrentValue;

    /// <summary>
    /// The player enters a guarded yard and is shot at. He draws a pistol, aims with the mouse and fights until a guard flees. The police
    /// must stay away.
    /// </summary>
    [Fact]
    public void A_player_fights_the_gang_in_the_yard()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        server.Give(item: 2001);

        // The server knows when the player crouches, which hides him from guards.
        game.RestUntil(static () => !InputManager.IsOff);
        game.Click(Key.C);
        game.RestUntil(() => server.HeightOfFirst < 1, static () => $"The player's state is {Player.FsmComp.CurrentState}.");
        game.Click(Key.C);
        game.RestUntil(() => server.HeightOfFirst > 1);

        // Remove the passers-by: a stray bullet would bring the police.
        var streets = new SceneObject("Streets without people").Add<FilmStreets>();
        streets.People = 0;
        streets.Clear();
        server.Teleport(new Vector3(-482, 0.3f, -366));
        game.RestUntil(() =>
        {
            server.Heal();
            return MonsterManager.MonsterMap.Values.Count(static npc => npc.GunFightComp != null && Find(npc) != null) >= 5;
        }, static () => $"The player is at {Player.Transform.Position}, the neighbours are "
            + string.Join(", ", MonsterManager.MonsterMap.Values.Select(static npc =>
                $"at {npc.Transform.Position} (fights: {npc.GunFightComp != null}, armed: {Find(npc) != null})")));
        NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols }).Forget();
        // On a slow machine, the player would die before he has drawn the pistol.
        game.RestUntil(() =>
        {
            server.Heal();
            return Player.GunFightComp.HeldGun is { Gun.Magazine.CurrentCount: > 0 };
        }, static () =>
            $"The player holds {Player.GunFightComp.HeldGun?.CfgId}, his state is {Player.FsmComp.CurrentState}, "
            + $"his health {HealthOf(DataManager.Player!)}, at {Player.Transform.Position}.");

        // Aim at a guard, not at the street with its people.
        game.RestUntil(static () => Nearest() is { } guard && Marksman.Aim(guard.Transform.Position + Vector3.UnitY * 1.1f).Length() < 2);
        CountFrames(game);

        // A player who stands still is shot at, but not hit at once.
        game.RestUntil(static () => MonsterManager.MonsterMap.Values.Any(static npc => npc.GunFightComp is { IsFighting: true }));
        game.RestUntil(static () => HealthOf(DataManager.Player!) < 100);

        // A badly hurt guard flees. A hit must be marked in the same frame.
        var (hits, seen) = (0, 0);
        void Count(BodyPartType part) => hits++;
        EventManager.Subscribe(CombatEvents.HitOthers, Count);
        game.RestUntil(() =>
        {
            if (seen < hits)
                Assert.Equal(1, UIManager.RootView.Find("gp-hit")!.Style.Opacity);
            seen = hits;
            server.Heal();
            Marksman.Press(Key.R, Player.GunFightComp.HeldGun?.Gun.Magazine.CurrentCount == 0);
            Aim(Nearest());
            return MonsterManager.MonsterMap.Values.Any(static npc => npc.GunFightComp != null && HealthOf(npc.Data!) < 40);
        }, static () =>
            $"The player is at {Player.Transform.Position} and hits nobody; the nearest guard is at {Nearest()?.Transform.Position}.");
        EventManager.Unsubscribe(CombatEvents.HitOthers, Count);
        Assert.True(hits > 0);
        Assert.Equal(0u, DataManager.Player!.WantedStatusData!.WantedStatusLevel);

        // Mount a silencer on a rifle with a scope. The scope's view must close when the player puts the rifle away.
        foreach (var item in new[] { LongRifle, Silencer })
            server.Give(item, 1);
        game.RestUntil(static () => Bag.GetItemAmount(Silencer) == 1);
        NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = LongRifles }).Forget();
        game.RestUntil(static () => Player.GunFightComp.HeldGun?.CfgId == 40001);
        StoreManager.Backpack.Op.UseItem(Bag.GetItemByCfgId(Silencer)!.Index, null);
        game.RestUntil(static () =>
            Player.GunFightComp.HeldGun?.WeaponAccessory.Of(Veyra.Config.ConfigEnum.GunAppendixPartType.Muzzle) > 0);
        game.RestUntil(static () => Bag.GetItemAmount(Silencer) == 0);
        InputManager.InputEvent.SendEvent(InputEventId.Attack, false);
        InputManager.InputEvent.SendEvent(InputEventId.Aim, true);
        game.RestUntil(static () => PlayedGame.IsSeen("img-zoomScope"));
        game.Run(2);
        NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = BareHands }).Forget();
        game.RestUntil(static () => !PlayedGame.IsSeen("img-zoomScope"));

        // An explosion hurts neighbours, too.
        var place = new Vector3(14, 0.3f, -48);
        server.Teleport(place);
        server.Give(Banger);
        game.Run(4);
        Veyra.Server.World.Npc? bystander = null;
        server.Meet(1, (running, citizen) => bystander = running.Features.Get<Veyra.Server.World.Neighbours>()
            .Hire(citizen.Scene, "Leon", place + Player.Transform.Forward * 3, 0, Veyra.Server.World.Side.Nobodys, 0).Body);
        NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Throws }).Forget();
        game.RestUntil(() => Player.HoldComp is { CurrentSubState: BaseHoldComp.SubState.Normal, Current.PropId: Banger }
            && MonsterManager.MonsterMap.ContainsKey(bystander!.Entity));
        // A screen that opens takes the mouse away from a player who is about to throw. That must not count as letting go.
        Devices.Feed(new InputEvent(InputKind.PointerDown, (int)MouseButton.Left));
        game.Run(0.3);
        game.Click(Key.M);
        game.RestUntil(static () => UIManager.IsOpen(PanelEnum.Map));
        Devices.Feed(new InputEvent(InputKind.PointerUp, (int)MouseButton.Left));
        game.ClickUntil(static () => !UIManager.IsOpen(PanelEnum.Map), Key.Escape);
        Assert.Equal(1, Bag.GetItemAmount(Banger));
        InputManager.InputEvent.SendEvent(InputEventId.UseHoldItem, true);
        game.Step();
        InputManager.InputEvent.SendEvent(InputEventId.UseHoldItem, false);
        game.RestUntil(() => bystander!.Vitals is { IsWhole: false },
            () => $"The neighbour at {bystander!.Place} isn't hurt by a throw from {Player.Transform.Position}.");

        // Hurting a neighbour must bring the police, even though only the server knows neighbours.
        game.RestUntil(static () => DefaultWorldUtils.DefaultWorld!.System<CitySim.Police.ChaserController>().IsChasing);

        // A tester's command launches a dropped item, and the game reports where it lands.
        Veyra.Server.World.Thing? flying = null;
        server.Meet(1, (running, citizen) =>
        {
            running.Features.Get<Veyra.Server.World.GroundFinds>().Drop(citizen, new Veyra.Server.World.Heap(202));
            flying = citizen.Scene.Entities.Near<Veyra.Server.World.Thing>(citizen.Role.Place, 2).First(static thing => thing.Item == 202);
        });
        game.RestUntil(() => NetObjectManager.TryQuery(flying!.Entity, out _));
        var dropped = flying!.Place;
        server.Meet(1, static (running, citizen) => running.Features.Get<Veyra.Server.World.Carrying>().Launch(citizen));
        game.RestUntil(() => Vector3.Distance(flying.Place, dropped) > 3 && flying.State.GasInfo!.EffectList.Count == 0,
            () => $"The item lies at {flying.Place}.");

        static WeaponComp? Find(MonsterController npc) => npc.GetComp<WeaponComp>() is { Gun: not null } arms ? arms : null;
    }

    static MonsterController? Nearest() => MonsterManager.MonsterMap.Values
        .Where(static npc => npc.GetComp<WeaponComp>()?.Gun != null).OrderByDescending(static npc => npc.GunFightComp!.IsFighting)
        .ThenBy(static npc => Vector3.Distance(npc.Transform.Position, Player.Transform.Position)).FirstOrDefault();

    /// <summary>The bullet, the flame and the sound must appear in the frame of the press, and the recoil in the next one.</summary>
    static void CountFrames(PlayedGame game)
    {
        // The guards shoot back meanwhile.
        game.Beside!.Heal();
        game.Run(1);
        // Move the listener to the player, since distant sounds arrive later.
        Sounds.Update(Player.Transform.Position, System.Numerics.Quaternion.Identity);
        var muzzle = Player.GunFightComp.HeldGun!.Gun.MuzzlePosition;
        var pitch = TPSCameraController.Instance.Pitch;
        Devices.Feed(new InputEvent(InputKind.PointerDown, (int)MouseButton.Left));
        game.Step();
        Assert.Contains(Scene.FindAll<Bullet>(), bullet => Vector3.Distance(bullet.Get<Line>()!.Points[0], muzzle) < 1);
        Assert.Contains(Scene.FindAll<EffectControl>(), effect => effect.Object.Name == "GunFlame"
            && Vector3.Distance(effect.Transform.Position, muzzle) < 1);
        Assert.True(Mixer.IsPlaying("Weapon_Pistol", Player.GunFightComp.HeldGun.Model!.Object), "The shot makes no sound.");
        Assert.Equal(pitch, TPSCameraController.Instance.Pitch, 0.01f);
        game.Step();
        Assert.True(MathF.Abs(TPSCameraController.Instance.Pitch - pitch) > 0.05f);
        Devices.Feed(new InputEvent(InputKind.PointerUp, (int)MouseButton.Left));
    }

    /// <summary>Aims at a guard, and fires while the crosshair is on him.</summary>
    static void Aim(MonsterController? target)
    {
        if (target == null)
            return;
        Marksman.Aim(target.Transform.Position + Vector3.UnitY * 1.1f);
        Marksman.Shoot(CrossHairTarget.Target == target);
    }
}
