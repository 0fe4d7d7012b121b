/*
 * Labels the options of the video page under the group "VideoSettings". It only names them: no
 * option is read or set here. Words for levels, such as Low and High, are in the sibling class
 * Settings.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class VideoSettings
    {
        /// <summary>
        /// RegionSelect has a Title as well, under its own group.
        /// </summary>
        public static string Title => Of(nameof(VideoSettings));

        public static string FullScreen => Of(nameof(VideoSettings));

        public static string VerticalSync => Of(nameof(VideoSettings));

        public static string Materials => Of(nameof(VideoSettings));

        public static string Models => Of(nameof(VideoSettings));

        public static string Textures => Of(nameof(VideoSettings));

        public static string Effects => Of(nameof(VideoSettings));

        public static string Resolution => Of(nameof(VideoSettings));

        public static string SharpTextures => Of(nameof(VideoSettings));

        public static string RichColors => Of(nameof(VideoSettings));

        public static string Ragdolls => Of(nameof(VideoSettings));
    }
}
