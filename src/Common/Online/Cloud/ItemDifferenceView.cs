using System.Globalization;

namespace Fernhallow;

/// <summary>Shows one value of a village with its icon.</summary>
public sealed class ItemDifferenceView : Component
{
    internal static readonly Vector2 Size = new(294, 58);

    public required Image icon { get; init; }
    public required Label differenceValue { get; init; }

    /// <summary>Replaces the rows of a container with rows for these values.</summary>
    /// <param name="items">Values of a village, perhaps from another device. Icons and names are taken from
    /// <see cref="LocalData"/>.</param>
    public static void Fill(SceneObject parent, IReadOnlyList<CloudItemsData> items)
    {
        foreach (var old in parent.Children.ToArray())
        {
            old.Active = false; // the old row is destroyed at the end of the frame, and must not be counted until then
            old.Destroy();
        }
        var local = LocalData.Instance.localDatas;
        for (var i = 0; i < Math.Min(items.Count, local.Count); i++)
        {
            var row = Compose();
            var view = row.Get<ItemDifferenceView>()!;
            view.icon.Sprite = Sprites.Get(local[i].icon!.Picture);
            view.differenceValue.Text = FormatValue(local[i].verbanixID, items[i].value);
            row.SetParent(parent, keepWorld: false);
        }
    }

    /// <summary>Formats a value as an amount with its name, or as a date.</summary>
    private static string FormatValue(string key, string value)
    {
        if (!DateTime.TryParseExact(value, NumberText.DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time))
            return $"x{value} {Localization.GetPlural(key, value)}";
        var form = time.Year == NTimeManager.Today.Year ? "dd/MM, HH:mm" : "dd/MM/yyyy";
        return time == default
            ? Localization.Get("Cloud_NeverSent") : Localization.GetFormat(key, time.ToString(form, CultureInfo.InvariantCulture));
    }

    private static SceneObject Compose()
    {
        var icon = Ui.Image((Sprite?)null, RectLayout.At(0, 0.5f, 46, 46, 4));
        var words = Ui.Text("", RectLayout.Fill(left: 62), 27, FontWeight.ExtraBold, TextAlign.Left);
        return Ui.Container("Value", RectLayout.Center(Size.X, Size.Y), icon, words)
            .With(new ItemDifferenceView { icon = icon.Get<Image>()!, differenceValue = words.Label() });
    }
}
