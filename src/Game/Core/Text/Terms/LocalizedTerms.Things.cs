/*
 * Names items such as cases, boxes and medals, under the group "Things", some of them in a second
 * form for an item with a name.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Things
    {
        public static string Case => Of(nameof(Things));

        public static string Box => Of(nameof(Things));

        public static string Music => Of(nameof(Things));

        public static string VeteranMedal => Of(nameof(Things));

        public static string AssistanceMedal => Of(nameof(Things));

        /// <summary>
        /// Being properties, this and the other Named texts can't take the name as an argument; the
        /// caller has to supply it.
        /// </summary>
        public static string NamedCase => Of(nameof(Things));

        public static string NamedBox => Of(nameof(Things));

        public static string NamedVeteranMedal => Of(nameof(Things));

        public static string NamedAssistanceMedal => Of(nameof(Things));
    }
}
