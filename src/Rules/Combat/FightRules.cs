namespace Veyra.Rules.Combat;

/// <summary>Rules for fights between players.</summary>
public static class FightRules
{
    /// <summary>Seconds after an attack in which the victim may fight back.</summary>
    public const double Grudge = 60;

    /// <summary>Tells whether a player may hurt another one who isn't a team mate, if both take part in fights.</summary>
    /// <param name="isWanted">True if the police are after the victim.</param>
    /// <param name="isGuilty">True if the attacker has harmed people of the city.</param>
    /// <param name="sinceHurt">Seconds since the victim last hurt the attacker; infinite if never.</param>
    public static bool MayHurt(bool isWanted, bool isGuilty, double sinceHurt) => isWanted || isGuilty || sinceHurt < Grudge;
}
