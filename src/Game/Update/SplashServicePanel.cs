/*
 * Asks for consent at the start and remembers it in the preferences. CheckPrivacyPolicy returns at
 * once when consent is stored; otherwise Ask shows the screen and waits until one of two buttons
 * completes its task. Website has to be set before the player opens a document.
 */
using Engine;
using Engine.Interface;
using Engine.Platform;
using Veyra.Framework.Monitoring;

namespace Veyra.Update;

/// The agreement and the privacy policy. They are asked for until they have been accepted once.
static class SplashServicePanel
{
    const string PRIVACY_POLICY_ACCEPTED_KEY = "PrivacyPolicyAccepted";

    /// Where both documents can be read in full.
    internal static string Website { get; set; } = "";

    internal static async Task CheckPrivacyPolicy()
    {
        // Any stored value but 1 counts as not yet accepted.
        if (Preferences.GetInt(PRIVACY_POLICY_ACCEPTED_KEY) == 1)
            return;
        if (!await Ask())
            SplashPopUpsPanel.Quit();
        Preferences.SetInt(PRIVACY_POLICY_ACCEPTED_KEY, 1);
        // Written out at once, so that the answer does not depend on a proper end of the program.
        Preferences.Save();
        Trace.PostEvent("PrivacyPolicyAccepted");
    }

    static async Task<bool> Ask()
    {
        var root = new Root { Name = "SplashService", Order = 90 };
        var view = new SplashServiceView();
        var tree = SplashScreenPanel.Place(root, "SplashService");
        tree.Picking = Picking.Position;
        view.Init(tree);
        // Turns the clicks into something to await. TrySetResult lets the first click count and
        // ignores further ones, where SetResult would throw.
        var answer = new TaskCompletionSource<bool>();
        view.agreeButton.onClick = () => answer.TrySetResult(true);
        view.declineButton.onClick = () => answer.TrySetResult(false);
        // Website is read at the click, not when the screen is built. The button named
        // termsOfServiceButton leads to the privacy policy.
        view.userAgreementButton.onClick = static () => Browser.Open($"{Website}/user_agreement.html");
        view.termsOfServiceButton.onClick = static () => Browser.Open($"{Website}/privacy_policy.html");
        Roots.Show(root);
        try
        {
            return await answer.Task;
        }
        finally
        {
            // In a finally block, so the screen also goes away when the wait fails.
            Roots.Hide(root);
        }
    }
}
