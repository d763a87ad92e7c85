using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Start;

/// Somebody in the background, another one each time.
public sealed class RandomNpcAppearance : Behaviour
{
    /// His body and hers.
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
