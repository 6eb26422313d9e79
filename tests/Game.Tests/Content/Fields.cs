using System.Globalization;
using System.Reflection;

namespace Fernhallow.Tests;

/// <summary>Every value in a data asset or dialogue is what its field says with [Holds]. So is each name from which code puts others
/// together.</summary>
public sealed class Fields : IContentCheck
{
    /// <summary>Nothing that the game counts goes beyond, and below zero only what says so.</summary>
    private const string Number = "float 0..9999999";

    public IEnumerable<string> FindErrors()
    {
        var kinds = new ValueTypes();
        foreach (var value in DataValue.All)
        {
            foreach (var fault in kinds.FindErrors(value.Kind ?? (value.IsNumber ? Number : "text?"), value.Text))
                yield return $"{value.Place}: {value.Field}: {fault}";
        }
        foreach (var least in DataValue.All.Where(static v => v.IsNumber && v.Field.Contains(".min", StringComparison.OrdinalIgnoreCase)))
        {
            var end = least.Field.Replace(".Min", ".Max").Replace(".min", ".max");
            if (DataValue.All.FirstOrDefault(v => v.Thing == least.Thing && v.Field == end) is { } most
                && float.Parse(least.Text, CultureInfo.InvariantCulture) > float.Parse(most.Text, CultureInfo.InvariantCulture))
                yield return $"{least.Place}: {least.Field}: {least.Text} is more than {end}, {most.Text}";
        }
        // Whatever others refer to is told apart by it.
        var named = DataValue.All.SelectMany(static v => (v.Kind ?? "").Split('|')).ToHashSet();
        foreach (var value in DataValue.All.Where(v => named.Contains(v.Field))
            .GroupBy(static v => (v.Field, v.Text)).SelectMany(static g => g.Skip(1)))
            yield return $"{value.Place}: {value.Field}: \"{value.Text}\" is there already";
        foreach (var list in GameSetup.Layers.SelectMany(static s => s.GetTypes())
            .SelectMany(static t => t.GetProperties(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)))
        {
            if (list.GetCustomAttribute<HoldsAttribute>() is not { } said) continue;
            foreach (var fault in ((IEnumerable<string>)list.GetValue(null)!).SelectMany(name => kinds.FindErrors(said.Kind, name)))
                yield return $"{list.DeclaringType!.Name}.cs: {list.Name}: {fault}";
        }
    }
}
