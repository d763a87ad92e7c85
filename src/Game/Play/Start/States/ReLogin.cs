namespace Veyra.Play.Start;

/// With what is left of the last login.
public sealed class ReLogin : Login
{
    protected override Task Enter() =>
        LoginManager.ReLogin(LoginManager.CheckHasLoginInfo() ?? throw new InvalidOperationException("#登录已过期，请重新登录"));
}
