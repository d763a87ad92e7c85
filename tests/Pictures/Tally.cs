/*
 * Prints each model of a generated city with its number of places and the triangles per level,
 * three indices to a triangle.
 */
namespace PicturesTests;
public class Tally { [Fact] public void List() { foreach (var m in City.Models.Make(City.CityPlan.Make(1024))) Console.WriteLine($"T {m.Name} x{m.Places.Length}: {string.Join(" ", m.Levels.Select(l => l.Mesh.Indices.Length / 3))}"); } }
