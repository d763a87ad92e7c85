using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Phone.Contacts;

/// <summary>
/// A call made by the player: to the driver, who brings a vehicle, or to a friend, who can be invited. The phone is put away at the end of
/// the call.
/// </summary>
public sealed class PhoneDailingPanel : UIPanel<PhoneDailingView>
{
    /// <summary>Seconds until the call is answered.</summary>
    const float Ringing = 1.5f;

    /// <summary>Seconds for which the reason of a refusal is shown.</summary>
    const float Refusal = 3;

    const string CallSound = "Phone_CallOut";

    Contact? called;

    public void SetDailingType(PhoneDailingType type, int contactId)
    {
        EventManager.SendEvent(HudEvents.PhoneGrayEvent, true);
        called = type == PhoneDailingType.CallCar
            ? ConfigLoader.ContactMap.Values.FirstOrDefault(static row => row.contactType == ConfigEnum.ContactType.CarDriver)
            : ConfigLoader.ContactMap.GetValueOrDefault(contactId);
        if (called == null)
        {
            HangUp();
            return;
        }
        View.callingStatusLabel.text = "#正在呼叫";
        View.contactNameLabel.text = called.name;
        MuiUtil.ShowPicture(View.avatarImage, called.profilePicture).Forget();
        AudioManager.Play2DAudio(CallSound);
        Answer(called).Forget();
    }

    protected override Task OnOpen()
    {
        View.cancelButton.onClick = HangUp;
        View.inviteButton.onClick = Invite;
        ShowButtons(false);
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        AudioManager.Stop2DAudio(CallSound);
        AudioManager.Play2DAudio("Phone_HangUpCall");
        PhoneManager.Hush();
        EventManager.SendEvent(HudEvents.PhoneGrayEvent, false);
        MuiPhoneTool.TryClosePhone().Forget();
    }

    /// <summary>Waits until the contact answers, and starts the conversation unless the player has hung up.</summary>
    async Task Answer(Contact contact)
    {
        await Frame.Delay(Ringing);
        if (!HasView)
            return;
        AudioManager.Stop2DAudio(CallSound);
        AudioManager.Play2DAudio("Phone_AnswerCall");
        View.callingStatusLabel.text = "#已接通";
        var isDriver = contact.contactType == ConfigEnum.ContactType.CarDriver;
        var agrees = isDriver ? PlayerManager.Controller?.GlobalDataComp.CheckCanCallCar() != false : CanVisit();
        if (agrees && isDriver)
        {
            HangUp();
            await MuiPhoneTool.TryClosePhone();
            UIManager.OpenPanel(nameof(PanelEnum.VehicleCall));
            return;
        }
        PhoneManager.Say(contact.id, agrees ? contact.callingSuccessText : contact.callingFailText);
        ShowButtons(agrees);
        if (agrees)
            return;
        await Frame.Delay(Refusal);
        if (HasView)
            HangUp();
    }

    /// <summary>Returns whether the contact can be invited: the player must have a home and no other guest.</summary>
    static bool CanVisit() => StoreManager.House.Op.GetMyHouseStaticLocation() != null && !StoreManager.Contact.Op.IsDating();

    void Invite()
    {
        NetCmd.ContactPhoneCall(new ContactPhoneCallReq { ContactId = called!.id }).Forget();
        HangUp();
    }

    void HangUp() => UIManager.Close(this).Forget();

    void ShowButtons(bool isShown) =>
        View.cancelButton.IsShown = View.inviteButton.IsShown = isShown;
}
