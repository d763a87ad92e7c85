namespace Veyra.Play.Start;

/// <summary>State for a login with the saved access token.</summary>
public sealed class ReLogin : Login
{
    protected override Task Enter() =>
        LoginManager.ReLogin(LoginManager.CheckHasLoginInfo() ?? throw new InvalidOperationException("#登录已过期，请重新登录"));
}
