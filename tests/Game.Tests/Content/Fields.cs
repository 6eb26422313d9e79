using System.Globalization;
using System.Reflection;

namespace Fernhallow.Tests;

/// <summary>
/// Checks every value in data assets and dialogues against the <see cref="HoldsAttribute"/> of its field. Lists of names in the code are
/// checked in the same way.
/// </summary>
public sealed class Fields : IContentCheck
{
    /// <summary>Type of number fields without an attribute. A field that allows negative values needs an attribute.</summary>
    private const string DefaultNumber = "float 0..9999999";

    public IEnumerable<string> FindErrors()
    {
        var kinds = new ValueTypes();
        foreach (var value in DataValue.All)
        {
            foreach (var error in kinds.FindErrors(value.Kind ?? (value.IsNumber ? DefaultNumber : "text?"), value.Text))
                yield return $"{value.Place}: {value.Field}: {error}";
        }
        foreach (var minimum in DataValue.All.Where(static v => v.IsNumber && v.Field.Contains(".min", StringComparison.OrdinalIgnoreCase)))
        {
            var end = minimum.Field.Replace(".Min", ".Max").Replace(".min", ".max");
            if (DataValue.All.FirstOrDefault(v => v.ObjectKey == minimum.ObjectKey && v.Field == end) is { } maximum
                && float.Parse(minimum.Text, CultureInfo.InvariantCulture) > float.Parse(maximum.Text, CultureInfo.InvariantCulture))
                yield return $"{minimum.Place}: {minimum.Field}: {minimum.Text} is more than {end}, {maximum.Text}";
        }
        // Values that other fields refer to must be unique.
        var named = DataValue.All.SelectMany(static v => (v.Kind ?? "").Split('|')).ToHashSet();
        foreach (var value in DataValue.All.Where(v => named.Contains(v.Field))
            .GroupBy(static v => (v.Field, v.Text)).SelectMany(static g => g.Skip(1)))
            yield return $"{value.Place}: {value.Field}: \"{value.Text}\" is there already";
        foreach (var list in GameSetup.Layers.SelectMany(static s => s.GetTypes())
            .SelectMany(static t => t.GetProperties(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)))
        {
            if (list.GetCustomAttribute<HoldsAttribute>() is not { } holds) continue;
            foreach (var error in ((IEnumerable<string>)list.GetValue(null)!).SelectMany(name => kinds.FindErrors(holds.Kind, name)))
                yield return $"{list.DeclaringType!.Name}.cs: {list.Name}: {error}";
        }
    }
}
