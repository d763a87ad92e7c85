namespace Veyra.Server.Web;

/// <summary>The store's login data of a player: the account there, and a key that only this player has.</summary>
sealed record StoreLogin(string? kid, string? mac_key, string? unionid);
