/*
 * Turns the text cells of one table row into the rules that decide when a moment may come. This
 * takes two passes: Read builds the rules from the row alone, and Link later adds the references
 * to other moments, which it can only find by name once they all exist. Cells that hold several
 * entries are cut into words first, and words with a comparison are then parsed into name,
 * operator and value. Wrong hours, unknown names and malformed comparisons are logged with the
 * place of the row, and reading goes on with whatever could be read.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Reads the conditions of a moment from a row of activities.csv. An empty cell means that there is no condition.</summary>
internal static class MomentRules
{
    /// <summary>The longer operators come first, because "&lt;=" begins like "&lt;".</summary>
    private static readonly (string Sign, VariableCompareOperator Operator)[] _operators =
    [
        ("!=", VariableCompareOperator.NotEquals), ("<=", VariableCompareOperator.LessThanOrEquals),
        (">=", VariableCompareOperator.GreaterThanOrEquals), ("=", VariableCompareOperator.Equals),
        ("<", VariableCompareOperator.LessThan), (">", VariableCompareOperator.GreaterThan),
    ];

    /// <summary>Reads all conditions except those that concern other moments.</summary>
    /// <param name="longestPostponement">Longest time for which the game postpones the moment.</param>
    internal static NNarrativeActivityExclusions Read(TableRow row, TimeSpan longestPostponement)
    {
        // Both cells are used twice below: whether they are filled selects a mode or flag, and
        // their content names the preset or the trigger.
        var (preset, raisedUntil) = (row.Text("dates"), row.Text("raisedUntil"));
        // The yes/no cells count as set only if they contain exactly "TRUE", in capitals. An empty
        // "share" sets alwaysShow, and without a preset name nothing is loaded from the resources.
        return new NNarrativeActivityExclusions
        {
            alwaysShow = row.Text("share").Length == 0,
            showProbability = row.Int("share"),
            availabilityMode = row.Text("told") == "TRUE" ? AvailabilityMode.WaitForAppearDateSet : AvailabilityMode.Always,
            dateModifierMode = preset.Length > 0 ? NDateModifierReferenceMode.Preset : NDateModifierReferenceMode.Instance,
            dateModifierPreset = preset.Length > 0 ? Resources.Load<NDateModifierPreset>($"{NDateModifierPreset.Folder}/{preset}") : null,
            prioritizeWhenDateModifierIsInRange = row.Text("first") == "TRUE",
            prioritizeWhenAppearDateChange = raisedUntil.Length > 0,
            priorityRemoveTrigger = row.EnumValue<ActivityPriorityRemoveTrigger>("raisedUntil"),
            appearMode = row.EnumValue<ActivityAppearMode>("appears"),
            timeInterval = Hours(row),
            longestPostponement = longestPostponement,
            requiredItems = [.. Split(row, "item").Select(w => Amount(row, w))],
            excludedItems = [.. Split(row, "withoutItem").Select(w => new NActivityInventoryItem { itemData = Item(row, w) })],
            consumableItems =
                [.. Split(row, "uses").Select(w => new NActivityConsumableInventoryItem { itemData = Item(row, w), quantity = 1 })],
            requiredSMVariables = [.. Split(row, "saved").Select(w => ParseVariable(row, w))],
            optionalSMVariables = [.. Split(row, "savedAny").Select(w => ParseVariable(row, w))],
        };
    }

    /// <summary>Reads the conditions that concern other moments. All moments must have been created before.</summary>
    internal static void Link(TableRow row, NActivityData activity, IReadOnlyList<NActivityData> all)
    {
        // The names are appended to the lists in the rules, so a second call for the same row
        // would enter them twice.
        var rules = activity.exclusions;
        rules.requiredActivities.AddRange(Named("needs"));
        rules.optionalRequiredActivities.AddRange(Named("needsAny"));
        rules.overwrittenActivities.AddRange(Named("with"));
        foreach (var excluded in Named("insteadOf"))
        {
            rules.excludedActivities.Add(excluded);
            // The link back lets MomentProgress look ahead from an earlier part: an untold part is
            // over once a later one has its date set, and a tale begins only when the speakers of
            // the later parts live in the village too.
            if (activity.NeedsAnnouncement) excluded.LaterParts.Add(activity);
        }

        IEnumerable<NActivityData> Named(string column)
        {
            foreach (var name in Split(row, column))
            {
                // The first moment with exactly this name is taken. An unknown name is logged and
                // skipped, and the other names in the cell are still linked.
                if (all.FirstOrDefault(a => a.dataName == name) is { } named) yield return named;
                else Log.Error($"{row.SourceLocation}: there is no activity \"{name}\".");
            }
        }
    }

    /// <summary>
    /// A space separates entries, so a condition must be written without spaces: "KiteString &gt;
    /// 2" would become three words. An empty cell gives an empty array.
    /// </summary>
    internal static string[] Split(TableRow row, string column) => row.Text(column).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Reads a range of hours. "8-16" lasts until 17 o'clock, because the last hour is included. "21-4" goes on after midnight.
    /// </summary>
    private static NTimeInterval Hours(TableRow row)
    {
        // NumberStyles.None accepts digits only, without signs or spaces, so just the upper limit
        // of 23 needs a check. An empty cell fails here as well, because it has no two parts.
        if (row.Text("hours").Split('-') is not [var from, var to]
            || !int.TryParse(from, NumberStyles.None, CultureInfo.InvariantCulture, out var first)
            || !int.TryParse(to, NumberStyles.None, CultureInfo.InvariantCulture, out var last)
            || Math.Max(first, last) > 23)
        {
            Log.Error($"{row.SourceLocation}: \"{row.Text("hours")}\" is not a range of hours, such as \"8-16\".");
            return new NTimeInterval();
        }
        // "8-16" gives the single range 8 to 16, while "21-4" is split at midnight into 21 to 23
        // and 0 to 4. Equal hours, as in "8-8", give one range of one hour.
        return first <= last ? new NTimeInterval([new NTimeIntervalElement(new IntRange(first, last))])
            : new NTimeInterval([new NTimeIntervalElement(new IntRange(first, 23)), new NTimeIntervalElement(new IntRange(0, last))]);
    }

    /// <summary>Reads a condition on the amount of an item. "KiteString" requires any amount, "KiteString&gt;2" more than two.</summary>
    private static NActivityRequiredInventoryItem Amount(TableRow row, string word)
    {
        var (name, comparison, value) = ParseComparison(word);
        if (comparison == null) return new NActivityRequiredInventoryItem { itemData = Item(row, word) };
        // Amounts know only three comparisons. The other operators fall to Default, which the
        // check below reports, so "KiteString>=2" is an error although its number is readable.
        var mode = comparison switch
        {
            VariableCompareOperator.Equals => RequiredInventoryItem.Mode.Equals,
            VariableCompareOperator.GreaterThan => RequiredInventoryItem.Mode.GreaterThan,
            VariableCompareOperator.LessThan => RequiredInventoryItem.Mode.SmallerThan,
            _ => RequiredInventoryItem.Mode.Default,
        };
        if (!int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var quantity)
            || mode == RequiredInventoryItem.Mode.Default)
            Log.Error($"{row.SourceLocation}: \"{word}\" is no valid condition: write \"{name}=2\", \"{name}>2\" or \"{name}<2\".");
        // A condition that was reported is still returned. If the number was unreadable, the
        // quantity is 0.
        return new NActivityRequiredInventoryItem { itemData = Item(row, name), mode = mode, quantity = quantity };
    }

    /// <summary>
    /// Reads a condition on a saved variable. "System:Level&gt;=3" compares the variable with a value, and "System:Level&gt;=$Other:Name"
    /// compares it with another saved variable.
    /// </summary>
    private static NActivitySMVariable ParseVariable(TableRow row, string word)
    {
        // For "System:Level>=$Other:Name" the value is "$Other:Name". The dollar sign marks it as
        // a variable and is cut off before the lookup.
        var (name, comparison, value) = ParseComparison(word);
        var isVariable = value.StartsWith('$');
        var (saved, other) = (Variable(name), isVariable ? Variable(value[1..]) : null);
        if (comparison == null || saved == null || (isVariable && other == null))
            Log.Error($"{row.SourceLocation}: \"{word}\" isn't a condition on a saved variable, such as \"System:Level>=3\".");
        // After an error the condition is still added, with an empty GUID for a variable that
        // wasn't found and Equals for a missing operator.
        return new NActivitySMVariable
        {
            variableGUID = saved?.StringIdVariable ?? "",
            compareOperator = comparison ?? VariableCompareOperator.Equals,
            comparisonMode = isVariable ? NActivitySMVariableComparisonMode.Variable : NActivitySMVariableComparisonMode.Constant,
            comparedVariableGUID = other?.StringIdVariable ?? "",
            comparedValue = value,
        };
    }

    /// <summary>
    /// The path needs exactly one colon. Any other form gives null without a lookup, and
    /// ParseVariable reports it.
    /// </summary>
    private static VariableBase? Variable(string path) =>
        path.Split(':') is [var collection, var name] ? SaveManager.GetPersistentVariableBase(collection, name) : null;

    private static (string Name, VariableCompareOperator? Operator, string Value) ParseComparison(string word)
    {
        foreach (var (sign, comparison) in _operators)
        {
            // The signs are tried in the order of the table, not of their position in the word.
            // "Level>=3" is therefore cut at ">=", whereas an earlier "=" would leave "Level>" as
            // the name. Only the first occurrence cuts, so the value may contain the sign again.
            if (word.Split(sign, 2) is [var name, var value]) return (name, comparison, value);
        }
        // Without a sign the whole word is the name, and the null operator tells the callers that
        // nothing is compared.
        return (word, null, "");
    }

    private static InventoryItemData? Item(TableRow row, string name)
    {
        // An unknown item is logged here, and the caller then stores null as its item data.
        var item = InventoryDatabase.GetItemByName(name);
        if (item == null) Log.Error($"{row.SourceLocation}: there is no item \"{name}\".");
        return item;
    }
}
