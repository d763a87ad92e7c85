namespace Engine.Drawing;

/// <summary>Lists of the renderers that a pass may draw: those without levels of detail, and one level of each group.</summary>
sealed class RendererLists
{
    readonly List<List<MeshRenderer>> lists = [];

    public List<List<MeshRenderer>>.Enumerator GetEnumerator() => lists.GetEnumerator();

    /// <summary>Finds the renderers that a camera may show.</summary>
    internal void FindVisible(Vector3 eye, float distanceScale)
    {
        lists.Clear();
        lists.Add(MeshRenderer.Visible);
        foreach (var group in LevelGroup.Running)
            if (group.LevelAt(Vector3.Distance(eye, group.Transform.Position) * distanceScale) is var level && level < group.Count)
                lists.Add(group.RunningAt(level));
    }

    /// <summary>Finds the renderers that may cast shadows.</summary>
    internal void FindCasting()
    {
        lists.Clear();
        lists.Add(MeshRenderer.Visible);
        lists.Add(MeshRenderer.ShadowsOnly);
        foreach (var group in LevelGroup.Running)
            if (group.Count > 0)
                lists.Add(group.RunningAt(SunShadow.CastingLevel(group.Count)));
    }
}
