using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Phone.Contacts;

/// People ring the player up. The server says who; it hears when he has listened, and then nobody says the same again.
public sealed class PhoneManager : BaseManager<PhoneManager>
{
    /// Seconds for which somebody lets it ring, and those for each line: a start, and so much for each letter.
    const float Patience = 25, LineStart = 1.8f, PerLetter = 0.055f;

    /// Parts the lines of what somebody has to say.
    const char Pause = '|';

    /// For as long as it rings.
    readonly EventListener keys = new();

    PhoneBookDialog? call;
    bool isTalking;
    int line = -1;

    /// Of who spoke last on the phone.
    Speech? voice;

    /// <summary>Somebody says something on the phone: the player reads it in his language, and hears a voice meanwhile. The text stays
    /// for these seconds; without them until Hush.</summary>
    internal static void Say(int contact, string text, float seconds = 0)
    {
        Hush();
        if (p_instance is not { } phone)
            return;
        var caller = ConfigLoader.ContactMap.GetValueOrDefault(contact);
        text = LocalizationManager.GetString(text);
        phone.line = MuiUtil.ShowNewSubtitles(new SubtitlesInfo(2,
            $"<color=#FFB224>{LocalizationManager.GetString(caller?.name)}:</color> {text}", seconds));
        if (caller is { callingSuccessAudio.Length: > 0 })
            phone.voice = new Speech(caller.callingSuccessAudio, caller.name, seconds > 0 ? seconds : TimeFor(text));
    }

    /// <summary>Who speaks on the phone falls silent, and his subtitle disappears.</summary>
    internal static void Hush()
    {
        if (p_instance is not { } phone)
            return;
        phone.voice?.Stop();
        phone.voice = null;
        MuiUtil.RemoveSubtitles(phone.line);
    }

    /// <summary>Returns the seconds that a line takes to be read.</summary>
    static float TimeFor(string text) => LineStart + text.Length * PerLetter;

    protected override Task OnInit()
    {
        Listen(SceneCmd.NpcPhoneCall, ring => Ring(ring.CallId).Forget());
        Listen(TipEvents.CallAccepted, _ => Talk().Forget());
        Listen(TipEvents.HungUp, () => call = null);
        // Whoever takes out a gun has no hand left for it.
        Listen(CombatEvents.EnterGunFight, FreeKeys);
        Listen(ConnectionEvents.ConnectionLost, () =>
        {
            if (call != null)
                StopRinging();
            call = null;
        });
        return Task.CompletedTask;
    }

    /// Somebody else has more to say.
    public static void GiveWay()
    {
        if (p_instance is { call: not null } phone)
            phone.StopRinging();
    }

    /// <summary>Ends a call that still rings, since its keys are needed for something else. A talk goes on.</summary>
    internal static void FreeKeys()
    {
        if (p_instance is { keys.IsBusy: true } phone)
            phone.StopRinging();
    }

    async Task Ring(int id)
    {
        if (call != null || InputManager.CurrentModeNames.Contains(nameof(LittlePopMode)) || !ConfigLoader.PhoneBookDialogMap.TryGetValue(id, out var row))
            return;
        call = row;
        InputManager.EnterMode<LittlePopMode>();
        keys.ListenInput(InputEventId.LittlePopConfirmAccept, () => EventManager.SendEvent(TipEvents.CallAccepted, row.person));
        keys.ListenInput(InputEventId.LittlePopConfirmDecline, StopRinging);
        MuiUtil.ShowLittlePopPhoneIncoming(row.person);
        MuiUtil.ShowNotification("#按Y接听", false);
        await Frame.Delay(Patience);
        if (call == row && !isTalking)
            StopRinging();
    }

    /// He doesn't answer. They will try again another day.
    void StopRinging()
    {
        EndKeys();
        call = null;
        MuiUtil.HideLittlePop();
    }

    void EndKeys()
    {
        if (!keys.IsBusy)
            return;
        keys.StopListening();
        InputManager.ExitMode<LittlePopMode>();
        MuiUtil.HideNotification();
    }

    async Task Talk()
    {
        if (call is not { } row || isTalking)
            return;
        isTalking = true;
        EndKeys();
        try
        {
            foreach (var text in LocalizationManager.GetString(row.dec).Split(Pause))
            {
                Say(row.person, text);
                await Frame.Delay(TimeFor(text));
                Hush();
                if (call != row)
                    break;
            }
        }
        finally
        {
            isTalking = false;
            if (call == row)
                MuiUtil.HideLittlePop();
            call = null;
        }
        NetCmd.NpcPhoneCallFinish(new NpcPhoneCallFinishNotify { CallId = row.id }).Forget();
    }
}
