/*
 * Holds the event sent once a button layout is saved.
 */
namespace Veyra.Play.Controls;

public static class ControlEvents
{
    public static readonly Event CustomizeKeysUpdate = new("CustomizeKeysUpdate");
}
