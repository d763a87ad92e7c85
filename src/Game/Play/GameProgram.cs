using System.Reflection;

namespace Veyra.Play;

/// <summary>Lists the assemblies of the game.</summary>
public static class GameProgram
{
    /// <summary>
    /// The assemblies of the game and of the city's simulation. Reading this property loads them, which is necessary because data files,
    /// documents and panels refer to classes by name.
    /// </summary>
    public static Assembly[] Parts { get; } = [typeof(CitySim.Traffic.CarCatalogue).Assembly, typeof(Define).Assembly,
        typeof(LocalPlayer).Assembly, typeof(PlayerController).Assembly, typeof(GameProgram).Assembly];
}
