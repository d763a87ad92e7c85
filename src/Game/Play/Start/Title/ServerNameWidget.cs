/*
 * Writes the selected server's name at creation, and again when an event reports another choice.
 */
namespace Veyra.Play.Start;

/// <summary>Shows the server that the next login uses.</summary>
public sealed class ServerNameWidget : UIWidget<ServerNameWidgetView>
{
    protected override Task OnCreate()
    {
        // An index outside the list gives an empty name instead of an exception.
        OnChangeServer(ServerList.ServerInfosList.ElementAtOrDefault(ServerList.ServerIndex) ?? "");
        Listen(StartEvents.OnChangeServer, OnChangeServer);
        return Task.CompletedTask;
    }

    void OnChangeServer(string name) => View.servernameLabel.Written = name;
}
