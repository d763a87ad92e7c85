/*
 * Fills the HUD step by step and returns four pictures of it. All steps share one scene, and what
 * one sends stays in force for the next: the health of 30 from the hits, for instance, is not
 * reset before the menu is opened. The two other players must be announced first, since the later
 * steps name Mia as attacker, click on her and let her die. Time passes through `Wait`, which
 * keeps the interface updated as well.
 */
using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;
using static PicturesTests.Walking.PlayHud;

namespace PicturesTests;

/// <summary>The full HUD: news, growth, hits, another player's menu, and help for a dying player.</summary>
public class BusyHud : CoursePicture
{
    const ulong Mia = 2, Ann = 3;

    static readonly Vector3 miasPlace = new(0.8f, 0, -4);

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        // The opening is awaited in single frames through `Wait`, so that `Roots.Update` runs
        // while the HUD is still loading.
        for (var opening = Open(); !opening.IsCompleted;)
            Wait(1 / 60d);
        Tell(Other(Mia, "Mia 208", miasPlace));
        Tell(Other(Ann, "Ann 77", new Vector3(-9, 0, 28)));
        Wait(2);
        return Sheet.Of([ShowNews(), ShowHits(), ShowMenu(), ShowDying()], 2);
    }

    static Picture ShowNews()
    {
        Tell(new PlayerDataUpdate { EntityId = Self, GasInfo = Attributes(health: 160, stamina: 8200) });
        Tell(new PlayerDataUpdate { EntityId = Self, StatisticsInfo = new StatisticsInfo { RoleLevel = 2, RoleExp = 300 } });
        EventManager.SendEvent(HudEvents.ShowDynamicMessage, "A new ship is in the harbour", 0, 10f);
        EventManager.SendEvent(HudEvents.ShowDynamicMessage, "Rain tonight", 1, 10f);
        Wait(1.5);
        return Graphics.Read();
    }

    static Picture ShowHits()
    {
        Tell(new PlayerDataUpdate
            { EntityId = Self, GasInfo = Attributes(health: 30), WantedStatusInfo = new WantedStatusProto { WantedLevel = 3 } });
        // Seen from the player at (0, 0, -8), the shots come from three directions: 5 along +X,
        // then 4 along -X and 10 along +Z, then 12 along -Z.
        foreach (var from in new Vector3[] { new(5, 1, -8), new(-4, 1, 2), new(0, 1, -20) })
            TestGround.Player.GetComp<HitInfoComp>()!.ProcessThisFrameHitData(new HitData
                { TargetEntity = Self, AttackEntity = Mia, FirePosition = new() { X = from.X, Y = from.Y, Z = from.Z } });
        Wait(0.5);
        return Graphics.Read();
    }

    /// <summary>Shows the cursor, clicks on Mia and returns the picture of her menu.</summary>
    static Picture ShowMenu()
    {
        InputManager.CanMouseInput = false;
        // The point is one metre above Mia's feet, so the click lands on her body. Her place is
        // projected into interface units, which `CanvasScale` converts below for the input event.
        Assert.True(MuiUtil.CalcWorldPosToUiPos(miasPlace + Vector3.UnitY, out var place));
        // Move, press and release each get time of their own, so the interface handles them in
        // separate frames, and the longer last wait gives the menu time to appear.
        foreach (var (kind, seconds) in new[] { (InputKind.PointerMove, 0.1), (InputKind.PointerDown, 0.1), (InputKind.PointerUp, 0.4) })
        {
            Devices.Feed(new InputEvent(kind, (int)MouseButton.Left) { Position = place * MuiUtil.CanvasScale });
            Wait(seconds);
        }
        return Graphics.Read();
    }

    static Picture ShowDying()
    {
        // Both stamps are counted from the current server time and so lie in the future, Mia's
        // 60000 ahead and the player's 120000.
        var now = (ulong)DayTimeManager.GetServerTimeStamp();
        Tell(new PlayerDataUpdate { EntityId = Mia, RevivalInfo = new PersonRevivalProto { DeadStamp = now + 60_000 } });
        Tell(new PlayerDataUpdate { EntityId = Self, RevivalInfo = new PersonRevivalProto { DeadStamp = now + 120_000 } });
        Wait(0.5);
        return Graphics.Read();
    }

    /// <summary>
    /// The turn of 180 degrees makes the person look along -Z, which for Mia at Z = -4 is towards
    /// the player at Z = -8.
    /// </summary>
    static PlayerDataUpdate Other(ulong id, string name, Vector3 place) => new()
    {
        EntityId = id, BaseInfo = new HumanBaseInfo { Id = id, RoleId = id, Name = name, Gender = 2 },
        WantedStatusInfo = new WantedStatusProto(),
        Transform = new TransformSnapShot { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() { Y = 180 } },
    };

    static void Wait(double seconds) => TestGround.Hold("", seconds, Roots.Update);
}
