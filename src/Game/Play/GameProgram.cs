using System.Reflection;

namespace Veyra.Play;

/// <summary>Lists the assemblies that the game consists of.</summary>
public static class GameProgram
{
    /// <summary>
    /// The game's assemblies. Reading this list loads them: classes for data, documents and panels are only found in loaded assemblies.
    /// </summary>
    public static Assembly[] Parts { get; } = [typeof(CitySim.Traffic.CarCatalogue).Assembly, typeof(Define).Assembly,
        typeof(LocalPlayer).Assembly, typeof(PlayerController).Assembly, typeof(GameProgram).Assembly];
}
