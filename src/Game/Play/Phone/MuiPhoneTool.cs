using System.Numerics;
using Veyra.Protocol;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Phone;

/// The phone in the player's hand. While it is out he can walk, and his mouse presses what it shows.
public sealed class MuiPhoneTool : HandheldTool<MuiPhoneTool, PhoneMode>
{
    /// He has his hands free, and is where a phone is of use.
    public static bool CanOpen => SceneManager.UniverseType is not (SceneTypeEnumProto.Dungeon or SceneTypeEnumProto.Match)
        && PlayerManager.Controller is { } player && player.InputComp.CanOpenPhone && !player.InputComp.IsAim;

    private protected override UIRoot Root => UIRoot.Phone;

    private protected override string Model => "UI/Prefab/Phone.prefab";

    private protected override HeldDeviceLook Look => new(Height: 590, Room: 1.14f, new Vector3(3, 9, -1.5f), Right: 16, Bottom: 12);

    public static async Task TryOpenPhone()
    {
        if (p_instance is not { } tool || !IsAway)
            return;
        AudioManager.Play2DAudio("UI_Open_PhoneCity");
        Tell(isOut: true);
        await tool.TakeOut(static () => Task.WhenAll(UIManager.Open<PhoneBorderPanel>(), UIManager.Open<PhoneDesktopPanel>()));
    }

    public static Task TryClosePhone() => p_instance?.PutAway() ?? Task.CompletedTask;

    /// Takes it out where he can, or puts it away.
    public static void Toggle()
    {
        if (IsOpen)
            TryClosePhone().Forget();
        else if (CanOpen)
            TryOpenPhone().Forget();
    }

    protected override Task OnInit()
    {
        Listen(PlayerEvents.PlayerStateChanged, _ => DropIfBusy());
        Listen(PlayerEvents.AimState, isAiming =>
        {
            if (isAiming)
                Drop();
        });
        return base.OnInit();
    }

    private protected override void OnAway() => Tell(isOut: false);

    /// Screens around it make room.
    static void Tell(bool isOut)
    {
        UIManager.RootView.SetClass("phone-out", isOut);
        EventManager.SendEvent(PhoneEvents.PhoneOpenEvent, isOut);
    }

    void DropIfBusy()
    {
        if (!IsAway && PlayerManager.Controller?.InputComp.CanOpenPhone != true)
            Drop();
    }
}
