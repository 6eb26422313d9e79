/*
 * Turns the CSV files of a folder into the key index, the table of each language and the extra
 * columns that Localization works with. Register sets up the loaders; those for the settings and
 * for each language get their data from the shared "Verbanix/tables" resource, whose constructor
 * reads the files. A key's number is its position in the index, in each language table and in the
 * parameters, so all of them must grow together.
 */
namespace Fernhallow;

/// <summary>
/// Reads the text tables in content/texts. "_languages.csv" lists the languages. Every other file holds the texts of one feature: it has a
/// column "Key", a column for each of its languages, and sometimes extra columns such as "ActorID".
/// </summary>
public sealed class TextTables
{
    private static readonly string[] _parameterColumns = ["ActorID", "POSE", "EMOTION"];

    private readonly IndexObject _index = new();
    private readonly ParametersObject _parameters = new();
    private readonly Dictionary<string, LanguageObject> _tables = [];

    private TextTables(string folder)
    {
        _index.Language.AddRange(Languages(folder));
        foreach (var (i, language) in _index.Language.Index())
        {
            // Stored under the header because ReadTable finds a language's texts by column name.
            // The tables must exist before the first file is read, since each key adds a text to
            // all of them.
            _tables[language.languageHeader] = new LanguageObject(language.languageEnName)
            {
                Name = "language_" + language.languageCode,
                index = i,
                languageCode = language.languageCode,
                languageHeader = language.languageHeader,
                languageOrig = language.languageOrig,
                languageDirection = language.languageDirection,
                fontTTF = language.fontTTF,
                fontSdf = language.fontSdf,
            };
        }
        _parameters.AddHeaderParameters(_parameterColumns);
        // Ordinal order makes key numbers independent of the file system, and decides which file
        // wins when two contain the same key.
        foreach (var file in Directory.GetFiles(folder, "*.csv").Order(StringComparer.Ordinal))
        {
            if (!Path.GetFileName(file).StartsWith('_')) ReadTable(file);
        }
    }

    /// <summary>Registers the text tables of a folder as resources.</summary>
    public static void Register(string folder)
    {
        const string tables = "Verbanix/tables";
        Resources.Register(tables, () => new TextTables(folder));
        Resources.Register("Localization", () => Resources.Load<TextTables>(tables)!.Settings());
        foreach (var language in Languages(folder))
        {
            // The name must equal Localization.LanguagePath, which uses the whole code list:
            // "pt,pt-BR" gives "Verbanix/language_pt,pt-BR".
            Resources.Register(
                "Verbanix/language_" + language.languageCode, () => Resources.Load<TextTables>(tables)!._tables[language.languageHeader]);
        }
    }

    private Localization Settings()
    {
        // The first row of "_languages.csv" is the fallback and must exist. Its number 0 matches
        // fallbackLanguage, which keeps its default here.
        var first = _index.Language[0];
        var settings = new Localization
        {
            Name = "Localization",
            indexLanguage = _index,
            parametersFile = _parameters,
            fallbackLanguageObject = _tables[first.languageHeader],
            FallbackFontMaterial = Resources.Load<FontMaterialPack>(FontPath.OfMaterials(first.fontSdf)),
            FallbackSdfFont = Resources.Load<FontAsset>(FontPath.OfFont(first.fontSdf)),
            FallbackFont = Resources.Load<FontAsset>(FontPath.OfFont(first.fontTTF)),
        };
        // The first language is always offered. Any other language is offered only if none of its texts is missing.
        foreach (var table in _tables.Values)
        {
            // A single empty text is enough to exclude a language, even one caused by a file
            // without its column. Number 0 also keeps the list from being empty, which would allow
            // every language.
            if (table.index == 0 || !table.GetAllTextsList().Contains("")) settings.supportedLanguages.Add(table.index);
        }
        return settings;
    }

    private void ReadTable(string file)
    {
        var table = CsvFile.Read(file);
        foreach (var name in table.Columns)
        {
            if (name != "Key" && !_tables.ContainsKey(name) && !_parameterColumns.Contains(name))
                Log.Error($"{SourceFile.Of(file)}(1): unknown column \"{name}\"");
        }
        foreach (var row in table.Rows)
        {
            var key = row.Text("Key");
            if (key.Length == 0) continue;
            // Checked before anything is added, so a repeated key keeps its first texts and the
            // lists stay aligned.
            if (_index.KeyExist(key))
            {
                Log.Error($"{row.SourceLocation}: the key {key} is there already");
                continue;
            }
            _index.AddKey(key);
            // A missing cell still adds an empty text to hold the position. Otherwise this
            // language would show the text of the next key for this one.
            foreach (var (header, language) in _tables) language.addText(row.Find(header) ?? "");
            var cells = new string[_parameterColumns.Length];
            // Cells follow the order of the registered headers, because GetParameter finds a value
            // by its column's position.
            for (var i = 0; i < cells.Length; i++) cells[i] = row.Find(_parameterColumns[i]) ?? "";
            _parameters.AddParameters(cells);
        }
    }

    /// <summary>
    /// Row order sets the language numbers, so moving a row renumbers languages.
    /// </summary>
    private static List<LanguageDefinition> Languages(string folder)
    {
        var languages = new List<LanguageDefinition>();
        foreach (var row in CsvFile.Read(Path.Combine(folder, "_languages.csv")).Rows)
        {
            languages.Add(new LanguageDefinition
            {
                languageCode = row.Text("languageCode"),
                languageHeader = row.Text("languageHeader"),
                languageEnName = row.Text("languageEnName"),
                languageOrig = row.Text("languageOrig"),
                languageDirection = row.Text("languageDirection"),
                fontTTF = row.Text("fontTTF"),
                fontSdf = row.Text("fontSdf"),
            });
        }
        return languages;
    }
}
