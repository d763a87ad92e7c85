namespace Veyra.Play.Phone;

public static class PhoneEvents
{
    /// The phone is taken out, or it is in the pocket again.
    public static readonly Event<bool> PhoneOpenEvent = new("PhoneOpenEvent");

    /// For the button that touch screens have: it closes the phone, or leads one step back.
    public static readonly Event PhoneShowCloseButton = new("PhoneShowCloseButton");
    public static readonly Event PhoneShowBackButton = new("PhoneShowBackButton");
}
