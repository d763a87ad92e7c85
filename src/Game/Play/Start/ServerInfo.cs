/*
 * Pairs a selectable server's name with the address ServerList passes on.
 */
namespace Veyra.Play.Start;

public sealed record ServerInfo(string name, string address);
