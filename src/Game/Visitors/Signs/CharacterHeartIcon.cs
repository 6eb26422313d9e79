/*
 * Shows the progress of stroking on the signs that CharacterRequestIcon owns. Each stroke reported
 * by CharacterRequest fills and tints the heart, makes it beat and hides the hand, which returns
 * after a pause. The first stroke swaps the request bubble for the heart, and a full heart ends
 * the round.
 */
namespace Fernhallow.Visitors;

/// <param name="Value">Up to this filling the heart has the colour.</param>
public readonly record struct HeartColor(Color Color, float Value);

/// <summary>Fills a heart while a neighbour is stroked.</summary>
public sealed class CharacterHeartIcon : Component
{
    /// <summary>
    /// True from the first stroke of a round until the heart is full or the component is disabled.
    /// </summary>
    private bool _HasBeenPetFirstTime;
    private Routine? _hand;

    /// <summary>The first that reaches the filling counts.</summary>
    public IReadOnlyList<HeartColor> _HeartColors { get; init; } =
        [new(new Color(1, 0.8f, 0.8f), 0.35f), new(new Color(1, 0.9f, 0.9f), 0.7f), new(Color.White, 1)];

    public float _TimeToReappearHand { get; init; } = 0.5f;

    /// <summary>
    /// Null until CharacterRequestIcon has had something to show; strokes before that are ignored.
    /// </summary>
    private VisitorSigns? Signs => Require<CharacterRequestIcon>().Signs;

    public void OnCharacterPet(float currentValue, float maxValue)
    {
        if (Signs is not { } signs) return;
        if (!_HasBeenPetFirstTime)
        {
            _HasBeenPetFirstTime = true;
            (signs.Heart.Active, signs.Request.Active) = (true, false);
        }
        // A maximum of zero or less counts as full, which also avoids dividing by zero.
        var fill = maxValue <= 0 ? 1 : currentValue / maxValue;
        signs.Fill.Get<Image>()!.FillAmount = fill;
        SetHeartColor(fill);
        Beat(signs.Heart.Transform);
        // An older wait must end first, or it would bring the hand back in the middle of stroking.
        _hand?.Stop();
        signs.Hand.Active = false;
        if (currentValue >= maxValue)
        {
            // Clearing the flag lets the next stroke open a new round. The return leaves the hand
            // hidden, as no wait is started.
            signs.Heart.Active = _HasBeenPetFirstTime = false;
            return;
        }
        _hand = Run(ShowHandAgain(signs.Hand));
    }

    public void SetHeartColor(float fillValue)
    {
        foreach (var color in _HeartColors)
        {
            // The list must rise by Value: a filling of 0.5 passes over 0.35 and takes the colour
            // at 0.7. Above the last value the tint stays as it was.
            if (color.Value < fillValue) continue;
            Signs?.Fill.Get<Image>()!.Tint = color.Color;
            return;
        }
    }

    protected override void OnCreated() => Require<CharacterRequest>().OnCharacterPet += OnCharacterPet;

    protected override void OnDisabled() => _HasBeenPetFirstTime = false;

    private static void Beat(Transform heart)
    {
        // A beat still running would go on changing the scale against the new one.
        Tweens.Kill(heart);
        heart.Scale = new Vector2(1.25f);
        heart.ScaleTo(1, 0.25f).With(Ease.OutBack);
    }

    private IEnumerator<Wait> ShowHandAgain(SceneObject hand)
    {
        yield return Wait.Seconds(_TimeToReappearHand);
        hand.Active = true;
    }
}
