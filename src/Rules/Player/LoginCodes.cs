namespace Veyra.Rules.Player;

/// <summary>Result codes of the login service.</summary>
public static class LoginCodes
{
    /// <summary>The server is closed for maintenance.</summary>
    public const int Maintenance = 2001;
}
