using System.Globalization;
using System.Runtime.CompilerServices;

/// Numbers and dates are written and read the same way on every machine. What the player's language changes stands in its texts.
file static class Numbers
{
    [ModuleInitializer]
    internal static void Settle() => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
}
