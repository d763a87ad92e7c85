namespace Veyra.Gameplay.Flow;

/// With what is left of the last login.
public sealed class ReLogin : Login
{
    protected override Task Enter() => LoginManager.ReLogin(LoginManager.CheckHasLoginInfo() ?? throw new InvalidOperationException("没有本地缓存登录信息"));
}
