using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Phone.Contacts;

/// <summary>
/// Handles calls that the player receives. The server starts them, and is notified when the player has listened, so that a call isn't
/// repeated.
/// </summary>
public sealed class PhoneManager : BaseManager<PhoneManager>
{
    /// <summary>Seconds for which the phone rings.</summary>
    const float Patience = 25;

    /// <summary>Minimum duration in seconds of a line spoken on the phone.</summary>
    const float LineStart = 1.8f;

    /// <summary>Seconds by which each letter extends the duration of a line.</summary>
    const float PerLetter = 0.055f;

    /// <summary>Separates the lines of a call.</summary>
    const char Pause = '|';

    /// <summary>The question whether the player takes the call. It is open while the phone rings.</summary>
    readonly Question question = new();

    /// <summary>Lets the player hang up by key during the call. All other keys stay as they are.</summary>
    readonly Question hangingUp = new(isStanding: true);

    PhoneBookDialog? call;
    bool isTalking;
    int line = -1;

    /// <summary>The voice of the current or last speaker.</summary>
    Speech? voice;

    /// <summary>
    /// Shows a line spoken on the phone as a subtitle and plays a voice. It lasts for the given seconds, or until <see cref="Hush"/> is
    /// called if they are 0.
    /// </summary>
    internal static void Say(int contact, string text, float seconds = 0)
    {
        Hush();
        if (p_instance is not { } phone)
            return;
        var caller = ConfigLoader.ContactMap.GetValueOrDefault(contact);
        text = LocalizationManager.GetString(text);
        phone.line = MuiUtil.ShowNewSubtitles(
            new SubtitlesInfo(2, SubtitlesInfo.Say(LocalizationManager.GetString(caller?.name), text), seconds));
        if (caller is { callingSuccessAudio.Length: > 0 })
            phone.voice = new Speech(caller.callingSuccessAudio, caller.name, seconds > 0 ? seconds : TimeFor(text));
    }

    /// <summary>Stops the voice and hides the subtitle.</summary>
    internal static void Hush()
    {
        if (p_instance is not { } phone)
            return;
        phone.voice?.Stop();
        phone.voice = null;
        MuiUtil.RemoveSubtitles(phone.line);
    }

    /// <summary>Returns the duration of a line in seconds.</summary>
    static float TimeFor(string text) => LineStart + text.Length * PerLetter;

    protected override Task OnInit()
    {
        Listen(SceneCmd.NpcPhoneCall, ring => Ring(ring.CallId).Forget());
        Listen(TipEvents.CallAccepted, _ => Talk().Forget());
        Listen(TipEvents.HungUp, EndCall);
        // The player can't answer the phone while holding a gun.
        Listen(CombatEvents.EnterGunFight, () =>
        {
            if (question.IsOpen)
                EndCall();
        });
        return Task.CompletedTask;
    }

    /// <summary>
    /// Stops the ringing or the conversation, because another message is more important or something happens to the player.
    /// </summary>
    public static void GiveWay()
    {
        if (p_instance is { call: not null } phone)
            phone.EndCall();
    }

    async Task Ring(int id)
    {
        if (call != null || !ConfigLoader.PhoneBookDialogMap.TryGetValue(id, out var row))
            return;
        call = row;
        var isFree = await Question.Turn(Patience);
        if (call != row)
            return;
        if (!isFree)
        {
            call = null;
            return;
        }
        question.Ask(() => EventManager.SendEvent(TipEvents.CallAccepted, row.person), EndCall, EndCall);
        MuiUtil.ShowLittlePopPhoneIncoming(row.person, isAsked: true);
        await Frame.Delay(Patience);
        if (call == row && !isTalking)
            EndCall();
    }

    /// <summary>
    /// Ends the ringing or the conversation, in the middle of a line if somebody is speaking. The call will be repeated another day if the
    /// player hasn't answered it.
    /// </summary>
    void EndCall()
    {
        if (isTalking && call != null)
            Hush();
        // A call that waits for its turn isn't shown yet.
        if (question.IsOpen || hangingUp.IsOpen)
            MuiUtil.HideLittlePop();
        EndKeys();
        call = null;
    }

    void EndKeys()
    {
        hangingUp.End();
        question.End();
    }

    async Task Talk()
    {
        if (call is not { } row || isTalking)
            return;
        isTalking = true;
        EndKeys();
        hangingUp.Ask(null, EndCall);
        try
        {
            foreach (var text in LocalizationManager.GetString(row.dec).Split(Pause))
            {
                Say(row.person, text);
                await Frame.Delay(TimeFor(text));
                if (call != row)
                    break;
                Hush();
            }
        }
        finally
        {
            isTalking = false;
            // The phone may ring again since the player has hung up.
            if (call == row)
                EndCall();
        }
        NetCmd.NpcPhoneCallFinish(new NpcPhoneCallFinishNotify { CallId = row.id }).Forget();
    }
}
