using System.Reflection;

namespace Veyra.Play;

/// What the game is made of.
public static class GameProgram
{
    /// The four storeys and the city's own life. Naming them loads them: data, documents and panels find only classes of what
    /// is loaded.
    public static Assembly[] Parts { get; } = [typeof(CitySim.Traffic.CarCatalogue).Assembly, typeof(Define).Assembly,
        typeof(LocalPlayer).Assembly, typeof(PlayerController).Assembly, typeof(GameProgram).Assembly];
}
