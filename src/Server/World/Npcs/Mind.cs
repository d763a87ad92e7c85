namespace Veyra.Server.World;

/// <summary>Base class for the behaviour of a person or animal of the city.</summary>
abstract class Mind(Npc body)
{
    internal Npc Body => body;

    /// <summary>True while the person fights a player, whose map then shows the person.</summary>
    internal virtual bool IsFighting => false;

    /// <summary>Called five times a second while a player is near.</summary>
    internal abstract void Think(double now);

    /// <summary>Called after the body was hurt, perhaps fatally.</summary>
    internal virtual void Suffer(Harm harm) { }

    /// <summary>Called instead of Think while no player is near.</summary>
    internal virtual void Rest(double now) { }
}
