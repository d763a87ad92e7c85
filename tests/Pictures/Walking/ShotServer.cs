/*
 * Runs a game server in this process on a temporary folder, to let it judge shots that a test
 * hands over. The constructor logs both players in and places the shooter; then Arm gives him a
 * gun, Put places the target, and Judge sends the shots and reads the result. Requests go through
 * the players' connections, while Tell and Hand reach into the server's state under its lock. The
 * test turns the server's clock by hand.
 */
using Core.Ways;
using ServerTests;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace PicturesTests.Walking;

/// <summary>A server with two players, one of them wanted by the police. Its only solids are the given ones.</summary>
sealed class ShotServer : IDisposable
{
    /// <summary>
    /// Account numbers, by which Tell looks up server.Online. They rest on the order of the logins
    /// in the constructor, ada before bo. The fields shooter and target hold entity ids instead,
    /// which the messages need.
    /// </summary>
    const ulong Shooter = 1, Target = 2;

    readonly string folder = Directory.CreateTempSubdirectory("shots").FullName;
    readonly TurningClock clock = new();
    readonly GameServer server;
    readonly Player ada, bo;
    readonly ulong shooter, target;

    internal ShotServer(SolidList solids, Vector3 stand)
    {
        // These options serve to find the folder with the tables. The server itself starts with a
        // changed copy whose PackageFolder is the temporary one, so that it reads the tables
        // together with the given solids.
        var built = new ServerOptions(folder);
        foreach (var table in Directory.GetFiles(built.PackageFolder, "*.bytes"))
            File.Copy(table, Path.Combine(folder, Path.GetFileName(table)));
        File.WriteAllBytes(Path.Combine(folder, "City.solids"), solids.Write());
        server = Wait(() => GameServer.Start(built with { GamePort = 0, WebPort = 0, Clock = clock, PackageFolder = folder }));
        ada = Wait(() => Player.Login(server, "ada"));
        bo = Wait(() => Player.Login(server, "bo"));
        shooter = Enter(ada, "Ada");
        target = Enter(bo, "Bo");
        Tell(Target, citizen => citizen.State.WantedStatusInfo!.WantedLevel = 1);
        Put(ada, Shooter, stand);
    }

    /// <summary>Gives the shooter this gun with a full magazine.</summary>
    internal void Arm(int gun, int slot)
    {
        var item = server.Tables.Weapon[gun].itemId;
        Tell(Shooter, citizen =>
        {
            // Gives the gun only if no cell of the bag holds one, so arming twice with the same
            // gun adds no second one.
            if (!citizen.Goods.Bag.Cells.Any(cell => cell.Weapon?.Kind == gun))
                server.Features.Get<Ledger>().Give(citizen, [new MailItem { Id = (uint)item, Num = 1 }]);
        });
        Wait(() => ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = slot }));
        clock.Turn(TimeSpan.FromSeconds(5));
        // The cell index is read only now, after the slot was selected, because it has to be that
        // of the gun now in hand.
        Wait(() => ada.Ask(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq { WeaponCellIndex = Hand(static (belt, _) => belt) }));
        clock.Turn(TimeSpan.FromSeconds(5));
    }

    internal void Put(Vector3 place)
    {
        Put(bo, Target, place);
        clock.Turn(TimeSpan.FromSeconds(1));
        // Reports the same place again, a second later on the clock, so the target's last two
        // reports show no movement.
        bo.Walk(place);
        Wait(() => bo.AskRaw(SceneCmd.StartAim, new StartAimReq()));
    }

    /// <summary>Sends the actions of the shooter's game, and returns the target's loss of health and the number of rounds fired.</summary>
    internal (double Harm, int Rounds) Judge(ActionReq told)
    {
        // The ids and the cell in the given actions are overwritten in place with those of this
        // server, so the caller may leave them as another game filled them.
        foreach (var shot in told.ShotData)
            (shot.ShooterEntity, shot.WeaponCellIndex) = (shooter, Hand(static (belt, _) => belt));
        foreach (var hit in told.HitData)
            (hit.AttackEntity, hit.TargetEntity) = (shooter, target);
        ada.Tell(SceneCmd.Action, told);
        // The action is sent without waiting for an answer. This request is waited for, so that
        // the server has come past the action before the health is read.
        Wait(() => ada.AskRaw(SceneCmd.StartAim, new StartAimReq()));
        var harm = 0.0;
        Tell(Target, citizen =>
        {
            // The loss counts from 100, so a health of 70 gives 30. Healing in the same locked
            // step keeps this harm out of the next call's result.
            harm = 100 - citizen.Vitals.Health;
            citizen.Vitals.Heal();
        });
        // Unlike the health, the gun isn't reset here, so the difference still includes rounds of
        // earlier calls unless Arm ran in between.
        return (harm, Hand(static (_, gun) => ValueOf(gun, 190) - ValueOf(gun, 191)));

        static int ValueOf(WeaponProto gun, int attribute) =>
            (int)gun.Attributes.Find(one => one.Key == attribute)!.CurrentValue;
    }

    public void Dispose()
    {
        // The players leave first, then the server stops, and only then is the folder deleted from
        // which it was started.
        ada.Dispose();
        bo.Dispose();
        Task.Run(() => server.DisposeAsync().AsTask()).Wait();
        Directory.Delete(folder, recursive: true);
    }

    static ulong Enter(Player player, string name) => Wait(async () => await player.EnterCity(await player.Create(name))).EntityId;

    void Put(Player player, ulong account, Vector3 place)
    {
        // Moves the citizen on the server first, then lets the player report the same place, so
        // both sides agree on it.
        Tell(account, citizen => citizen.Scene.Teleport(citizen, place));
        player.Walk(place);
        Wait(() => player.AskRaw(SceneCmd.StartAim, new StartAimReq()));
    }

    /// <summary>
    /// Reads the shooter's active cell and the gun in his hand under the server's lock. Needs an
    /// equipped gun, so call Arm first.
    /// </summary>
    int Hand(Func<int, WeaponProto, int> read)
    {
        var found = 0;
        Tell(Shooter, citizen => found =
            read(citizen.State.EquipProto!.ActiveWeaponCellIndex, Veyra.Server.World.Weapons.InHand(citizen)!));
        return found;
    }

    void Tell(ulong account, Action<Citizen> change) => Wait(() => Task.Run(() =>
    {
        // The change runs on a pool thread that holds the lock. It must not call Tell or Hand
        // itself: the inner call would wait for another thread that can't get the lock.
        lock (server.Universe.Door)
            change(server.Online[account].Citizen!);
        return 0;
    }));

    /// <summary>Waits on another thread, so that the game's main thread can't block itself.</summary>
    static T Wait<T>(Func<Task<T>> ask) => Task.Run(ask).Result;
}
