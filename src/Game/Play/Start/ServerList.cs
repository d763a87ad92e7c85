namespace Veyra.Play.Start;

/// <summary>The servers that the player can choose from, as given on the command line. The choice is saved.</summary>
public static class ServerList
{
    const string Chosen = "CUR_SERVER_INDEX";

    static ServerInfo[] servers = [];

    public static string[] ServerInfosList => [.. servers.Select(static server => server.name)];

    public static int ServerIndex => Preferences.GetInt(Chosen, 0) is var index && index >= 0 && index < servers.Length ? index : 0;

    /// <summary>Whether there is more than one server.</summary>
    public static bool IsOffered => servers.Length > 1;

    public static void Offer(IEnumerable<ServerInfo> all)
    {
        servers = [.. all];
        if (servers.Length > 0)
            PlatformService.Address = servers[ServerIndex].address;
    }

    /// <summary>Chooses the server for the next login.</summary>
    public static void SetIndex(int index)
    {
        if (index < 0 || index >= servers.Length)
            return;
        Preferences.SetInt(Chosen, index);
        PlatformService.Address = servers[index].address;
        EventManager.SendEvent(StartEvents.OnChangeServer, servers[index].name);
    }
}
