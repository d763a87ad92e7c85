namespace Veyra.Play.Start;

/// The servers on which one may play here, as the command line names them. Who has chosen one finds himself there the next time, too.
public static class ServerList
{
    const string Chosen = "CUR_SERVER_INDEX";

    static ServerInfo[] servers = [];

    public static string[] ServerInfosList => [.. servers.Select(static server => server.name)];

    public static int ServerIndex => Preferences.GetInt(Chosen, 0) is var index && index >= 0 && index < servers.Length ? index : 0;

    /// There is something to choose.
    public static bool IsOffered => servers.Length > 1;

    public static void Offer(IEnumerable<ServerInfo> all)
    {
        servers = [.. all];
        if (servers.Length > 0)
            PlatformService.Address = servers[ServerIndex].address;
    }

    /// He goes there with his next login.
    public static void SetIndex(int index)
    {
        if (index < 0 || index >= servers.Length)
            return;
        Preferences.SetInt(Chosen, index);
        PlatformService.Address = servers[index].address;
        EventManager.SendEvent(StartEvents.OnChangeServer, servers[index].name);
    }
}
