namespace Veyra.Play.Phone;

public static class PhoneEvents
{
    /// <summary>The phone was taken out (true) or put away.</summary>
    public static readonly Event<bool> PhoneOpenEvent = new("PhoneOpenEvent");

    /// <summary>Another track was selected, or playback was started or paused.</summary>
    public static readonly Event PhoneMusicSwitch = new("PhoneMusicSwitch");

    /// <summary>A track has ended or was stopped. The argument is its name.</summary>
    public static readonly Event<string> PhoneMusicOver = new("PhoneMusicOver");

    /// <summary>The back button of touch screens is labelled as closing the phone, because no app is open.</summary>
    public static readonly Event PhoneShowCloseButton = new("PhoneShowCloseButton");
    public static readonly Event PhoneShowBackButton = new("PhoneShowBackButton");
}
