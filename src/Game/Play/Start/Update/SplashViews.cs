using Engine.Assets;
using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Start.Update;

/// <summary>
/// Background of the update screen: three views of the city that fade into each other. Each has a near and a distant layer, which move at
/// different speeds.
/// </summary>
sealed class SplashViews(Element place)
{
    /// <summary>Seconds for which a view is visible.</summary>
    const float Length = 11;

    /// <summary>Seconds in which a view fades into the next one.</summary>
    const float Fade = 2;

    /// <summary>Width of the distant layer as a factor of the screen's width.</summary>
    const float FarSize = 1.06f;

    /// <summary>Width of the near layer as a factor of the screen's width.</summary>
    const float NearSize = 1.16f;

    /// <summary>Distance that the distant layer moves, as a fraction of the screen.</summary>
    const float FarWay = 0.02f;

    /// <summary>Distance that the near layer moves, as a fraction of the screen.</summary>
    const float NearWay = 0.07f;

    static readonly string[] names = ["Bridge", "Park", "Night"];

    readonly List<AssetHandle> handles = [];
    bool isGone;

    /// <summary>Seconds for the next step. It is limited, so that the views slow down instead of jumping in long frames.</summary>
    static float Step => Math.Min(Time.UnscaledDelta, 0.05f);

    internal async Task Show()
    {
        for (var i = 0; !isGone; i = (i + 1) % names.Length)
            // The previous view keeps moving while the next one loads.
            await Move(await Load(names[i]), direction: i % 2 == 0 ? 1 : -1);
    }

    internal void End()
    {
        isGone = true;
        foreach (var handle in handles)
            handle.Release();
    }

    /// <summary>Animates a view. Returns when the next one can start; this view goes on until the next one covers it.</summary>
    async Task Move(Element view, int direction)
    {
        Go().Forget();
        for (var time = 0f; time < Length - Fade && !isGone; time += Step)
            await Frame.Next();

        async Task Go()
        {
            for (var time = 0f; time < Length && !isGone; time += Step)
            {
                view.Style.Opacity = Math.Min(time / Fade, 1);
                var way = direction * (0.5f - time / Length);
                Put(view.Children[0], FarSize, way * FarWay);
                Put(view.Children[1], NearSize, way * NearWay);
                await Frame.Next();
            }
            if (!isGone)
                place.Remove(view);
        }
    }

    static void Put(Element layer, float size, float way)
    {
        layer.Style.Scale = new Vector2(size);
        layer.Style.Translate = new Length2(Engine.Interface.Length.Percent(way * 100), 0);
    }

    async Task<Element> Load(string name)
    {
        var view = new Element { Name = name };
        view.AddClass("screen");
        foreach (var layer in new[] { "Far.jpg", "Near.webp" })
        {
            var address = $"Update/SplashScreen/{name}_{layer}";
            var shown = new Element();
            shown.AddClass("screen");
            shown.AddClass("film");
            view.Add(shown);
            if (!AssetStore.With(address).Has(address))
                continue;
            var handle = AssetStore.With(address).Load(address);
            handles.Add(handle);
            await handle;
            if (handle.Status == AssetStatus.Succeed)
                shown.Style.BackgroundImage = new TexturePicture(handle.Get<Texture>()!);
        }
        view.Style.Opacity = 0;
        place.Add(view);
        return view;
    }
}
