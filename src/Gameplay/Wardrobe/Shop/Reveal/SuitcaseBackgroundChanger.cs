/*
 * Turns the choice of the base class, which listens for tapped offers, into a row of the
 * "reveal-colors" table. Each of the three sets ends in Apply, which paints the palette and the
 * title from that row.
 */
namespace Fernhallow;

/// <summary>Sets the colours of the background and of the title while a box opens.</summary>
public sealed class SuitcaseBackgroundChanger : RevealColors
{
    private readonly IReadOnlyList<TableRow> _sets = TableFile.Read("reveal-colors");

    public enum State
    {
        Basic,
        Premium,
    }

    /// <summary>Colours of everything behind the suitcase.</summary>
    public required Palette targetMaterial { get; init; }
    public Label? label { get; init; }

    /// <summary>
    /// Gift can't be chosen here; it has its own method.
    /// </summary>
    public void ChangeState(State state)
    {
        if (state == State.Basic) ApplyBasicSettings();
        else ApplyPremiumSettings();
    }

    public void ApplyBasicSettings() => Apply("Basic");

    public void ApplyPremiumSettings() => Apply("Premium");

    public void ApplyGiftSettings() => Apply("Gift");

    private protected override void ApplyBasic() => ApplyBasicSettings();

    private protected override void ApplyPremium() => ApplyPremiumSettings();

    private protected override void ApplyGift() => ApplyGiftSettings();

    /// <summary>
    /// The name must match a row exactly, including case, or First throws. Without a label,
    /// "textColor" isn't read.
    /// </summary>
    private void Apply(string set)
    {
        var row = _sets.First(r => r.Text("set") == set);
        RevealScenery.Paint(targetMaterial, row);
        label?.Tint = row.Hex("textColor");
    }
}
