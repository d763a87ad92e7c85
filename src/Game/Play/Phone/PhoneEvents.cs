namespace Veyra.Play.Phone;

public static class PhoneEvents
{
    /// The phone is taken out, or it is in the pocket again.
    public static readonly Event<bool> PhoneOpenEvent = new("PhoneOpenEvent");

    /// Another piece is selected, or it plays or rests now.
    public static readonly Event PhoneMusicSwitch = new("PhoneMusicSwitch");

    /// A piece has ended or was stopped.
    public static readonly Event<string> PhoneMusicOver = new("PhoneMusicOver");

    /// For the button that touch screens have: it closes the phone, or leads one step back.
    public static readonly Event PhoneShowCloseButton = new("PhoneShowCloseButton");
    public static readonly Event PhoneShowBackButton = new("PhoneShowBackButton");
}
