using System.Numerics;
using Veyra.Protocol;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Phone;

/// <summary>The player's phone. While it is in use, the player can walk, and the mouse operates the phone.</summary>
public sealed class MuiPhoneTool : HandheldTool<MuiPhoneTool, PhoneMode>
{
    /// <summary>Whether the player can use the phone: not in matches, and not while the hands are occupied.</summary>
    public static bool CanOpen => !IsLeftBehind
        && PlayerManager.Controller is { } player && player.InputComp.CanOpenPhone && !player.InputComp.IsAim;

    /// <summary>Whether the player is in a match or its hall, where he has no phone.</summary>
    internal static bool IsLeftBehind => SceneManager.UniverseType is SceneTypeEnumProto.Dungeon or SceneTypeEnumProto.Match;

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

    /// <summary>Takes the phone out, if possible, or puts it away.</summary>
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

    /// <summary>Notifies the other panels, so that they make room for the phone.</summary>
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
