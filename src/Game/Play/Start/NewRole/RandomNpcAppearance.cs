using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Start;

/// <summary>Creates an extra for the background, with a random sex and appearance each time.</summary>
public sealed class RandomNpcAppearance : Behaviour
{
    /// <summary>Models for male and female extras.</summary>
    public Template? Man, Woman;

    protected override void Start()
    {
        var isWoman = Rand.EvaluateInt(2) == 1;
        if ((isWoman ? Woman : Man) is not { } body)
            return;
        body.Instantiate(Transform);
        var parts = Object.GetOrAdd<BodyPartsMap>();
        parts.SetGender(isWoman ? Gender.Female : Gender.Male);
        parts.RandomChangeCommonAppearance().Forget();
    }
}
