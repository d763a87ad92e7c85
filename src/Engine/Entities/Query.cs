namespace Engine.Entities;

/// <summary>
/// Finds entities by their components. Create it once and reuse it: <c>foreach (var rows in cars) foreach (var i in rows)</c>. Templates
/// are only included with <see cref="WithTemplates"/>.
/// </summary>
public sealed class Query
{
    readonly EntityWorld world;
    readonly GameSystem? system;
    readonly List<(Term Term, ComponentType Type, int Shared)> terms = [];
    readonly List<QueryMatch> matches = [];
    int seenArchetypes;
    bool withTemplates;

    internal Query(EntityWorld world, GameSystem? system)
    {
        this.world = world;
        this.system = system;
    }

    enum Term { All, Any, None, Present, Absent, Disabled, Shared, Changed }

    /// <summary>Matches entities that have all these components, each of them enabled.</summary>
    public Query All<T>() where T : struct, IComponent => With<T>(Term.All);
    public Query All<T1, T2>() where T1 : struct, IComponent where T2 : struct, IComponent => All<T1>().All<T2>();
    public Query All<T1, T2, T3>() where T1 : struct, IComponent where T2 : struct, IComponent where T3 : struct, IComponent =>
        All<T1, T2>().All<T3>();
    public Query All<T1, T2, T3, T4>() where T1 : struct, IComponent where T2 : struct, IComponent where T3 : struct, IComponent
        where T4 : struct, IComponent => All<T1, T2>().All<T3, T4>();

    /// <summary>
    /// Matches entities that have at least one of the components given to this method, enabled. Several calls add to the same list.
    /// </summary>
    public Query Any<T>() where T : struct, IComponent => With<T>(Term.Any);
    public Query Any<T1, T2>() where T1 : struct, IComponent where T2 : struct, IComponent => Any<T1>().Any<T2>();

    /// <summary>Excludes entities that have one of the components, unless it is disabled.</summary>
    public Query None<T>() where T : struct, IComponent => With<T>(Term.None);
    public Query None<T1, T2>() where T1 : struct, IComponent where T2 : struct, IComponent => None<T1>().None<T2>();
    public Query None<T1, T2, T3>() where T1 : struct, IComponent where T2 : struct, IComponent where T3 : struct, IComponent =>
        None<T1, T2>().None<T3>();

    /// <summary>Matches entities that have the component, whether it is enabled or disabled.</summary>
    public Query Present<T>() where T : struct, IComponent => With<T>(Term.Present);

    /// <summary>Excludes entities that have the component, even if it is disabled.</summary>
    public Query Absent<T>() where T : struct, IComponent => With<T>(Term.Absent);

    /// <summary>Matches entities that have the component, but disabled.</summary>
    public Query Disabled<T>() where T : struct, IEnableable => With<T>(Term.Disabled);

    public Query Shared<T>(in T value) where T : struct, IShared => With<T>(Term.Shared, world.NumberOf(value));

    /// <summary>
    /// Requires that the component may have been written since this system last ran. Changes are tracked by chunk, not by entity.
    /// </summary>
    public Query Changed<T>() where T : struct, IComponent => With<T>(Term.Changed);

    public Query WithTemplates()
    {
        withTemplates = true;
        return this;
    }

    public bool IsEmpty
    {
        get
        {
            foreach (var match in Matches)
                for (var i = 0; i < match.Archetype.ChunkCount; i++)
                    if (match.RowsOf(match.Archetype[i]) != 0)
                        return false;
            return true;
        }
    }

    public int Count
    {
        get
        {
            var count = 0;
            foreach (var match in Matches)
                for (var i = 0; i < match.Archetype.ChunkCount; i++)
                    count += (int)UInt128.PopCount(match.RowsOf(match.Archetype[i]));
            return count;
        }
    }

    /// <summary>The first entity that matches, or none.</summary>
    public Entity First
    {
        get
        {
            foreach (var match in Matches)
                for (var i = 0; i < match.Archetype.ChunkCount; i++)
                    if (match.RowsOf(match.Archetype[i]) is var rows && rows != 0)
                        return match.Archetype[i].Entities[(int)UInt128.TrailingZeroCount(rows)];
            return Entity.None;
        }
    }

    internal List<QueryMatch> Matches
    {
        get
        {
            for (; seenArchetypes < world.Archetypes.Count; seenArchetypes++)
                if (Match(world.Archetypes[seenArchetypes]) is { } match)
                    matches.Add(match);
            return matches;
        }
    }

    internal uint Since => system?.LastRun ?? 0;

    public QueryEnumerator GetEnumerator() => new(world, this);

    Query With<T>(Term term, int shared = 0) where T : struct, IComponent
    {
        if (seenArchetypes > 0)
            throw new InvalidOperationException("A query that has been used can't be changed.");
        terms.Add((term, ComponentType.Of<T>(), shared));
        return this;
    }

    QueryMatch? Match(Archetype archetype)
    {
        if (archetype.IsTemplate && !withTemplates)
            return null;
        List<int> on = [], off = [], any = [], changed = [];
        var hasAny = !terms.Exists(term => term.Term == Term.Any);
        var anyForSure = hasAny;
        foreach (var (term, type, shared) in terms)
        {
            var column = archetype.Find(type);
            var has = column >= 0;
            var fits = term switch
            {
                Term.Any => true,
                Term.Absent => !has,
                Term.None => !has || type.IsEnableable,
                Term.Shared => has && archetype.Shared[column] == shared,
                _ => has,
            };
            if (!fits)
                return null;
            if (!has)
                continue;
            hasAny |= term == Term.Any;
            anyForSure |= term == Term.Any && !type.IsEnableable;
            if (term == Term.Changed)
                changed.Add(column);
            else if (type.IsEnableable && term is Term.All)
                on.Add(column);
            else if (type.IsEnableable && term is Term.None or Term.Disabled)
                off.Add(column);
            else if (type.IsEnableable && term is Term.Any)
                any.Add(column);
        }
        return hasAny ? new QueryMatch(archetype, [.. on], [.. off], anyForSure ? [] : [.. any], [.. changed]) : null;
    }
}
