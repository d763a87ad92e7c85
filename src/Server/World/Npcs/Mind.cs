namespace Veyra.Server.World;

/// What goes on in somebody's head: it tells its body what to do.
abstract class Mind(Npc body)
{
    internal Npc Body => body;

    /// Five times a second, while a player is near enough to see him.
    internal abstract void Think(double now);

    /// He has been hurt, and may be dead.
    internal virtual void Suffer(Harm harm) { }

    /// Nobody is near any more.
    internal virtual void Rest(double now) { }
}
